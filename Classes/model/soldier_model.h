#pragma once
// The kinds of soldiers.

class SoldierModelMgr {};
