#pragma once
// Lets scripts take part in the live tutorial, as the library "QX2Guide".

void addGuideLibrary();
