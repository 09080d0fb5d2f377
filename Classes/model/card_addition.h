#pragma once
// What reborn generals do for their soldiers.

class CardAdditionModelMgr {};
