/*
 * Hands out one Deployment for the whole run; a read that ends in a runtime_error is settled too,
 * with a default one, and not repeated.
 */
#include "Classes/config/shared_settings.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/io/files.h"

const Deployment& sharedSettings() {
    static const Deployment settings = [] {
        try {
            return readDeployment(engine::files().fullPath("settings.json"));
        } catch (const std::runtime_error& error) {
            engine::log(error.what());
            return Deployment();
        }
    }();
    return settings;
}
