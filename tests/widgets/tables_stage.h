/*
 * Lets widget tests fill the game's tables from JSON text through Device, whose functions Tables
 * republishes. At the end the scene and the director go first, then the global game state that
 * widgets read.
 */
#pragma once
// A stage for widgets that show what the game's tables tell.

#include "Classes/app/services.h"
#include "Classes/model/game_global.h"
#include "tests/support/device.h"
#include "tests/widgets/widgets_stage.h"

struct Tables : Device {
    using Device::readRows;
    using Device::storeFile;
    using Device::storeTable;
};

class TablesStage : public WidgetsStage {
  protected:
    ~TablesStage() override {
        scene = nullptr;
        engine::director().shutDown();
        GameGlobal::release();
        QXGameExit();
    }
    static void store(const char* table, const char* rows) {
        Tables::storeTable(table, Tables::readRows(rows));
    }
};
