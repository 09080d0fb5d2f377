/*
 * Reads animation files and looks up how long a named section lasts; a missing file becomes null,
 * and from null lengthOf makes -1.
 */
#include "Classes/battle/rules/section_clock.h"

#include "engine/io/files.h"

const engine::AnimationFile* readFigure(const std::string& path) {
    if (path.empty()) return nullptr;
    const engine::Bytes bytes = engine::files().read(path);
    return bytes.empty() ? nullptr : engine::AnimationFile::parse(bytes, path);
}

float lengthOf(const engine::AnimationFile* figure, const std::string& section) {
    const engine::AnimationSection* found = figure ? figure->section(section) : nullptr;
    return found ? found->length : -1;
}
