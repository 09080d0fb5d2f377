#pragma once
// Where the campaign drops the smith's materials.

struct PointModel;

enum class StageKind { hero, normal };
// The latest stage up to where the player stands; before that the first one of all. Stages of the other kind
// only where the preferred kind has none. Null when no stage drops the item.
PointModel* stageWith(int itemId, StageKind preferred);
bool isHeroStage(const PointModel& stage);

// Leads there: sweeps a stage that is won, or opens the campaign at the stage.
void goFor(PointModel* stage);
