#pragma once

// Names the screens that scripted play can open by itself.
void addScreens();
