#pragma once
// The device's back key touches what leads back: the arrow of a screen or else its cross, a question's "no",
// whatever is on top.

void goBack();
