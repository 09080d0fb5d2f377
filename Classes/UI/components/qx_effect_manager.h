#pragma once
// Plays full-screen effects and prizes one after the other.

class QXEffectManager {};
