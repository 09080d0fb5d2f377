#pragma once
// Which parts make which equipment.

class EquipComposeMgr {};
