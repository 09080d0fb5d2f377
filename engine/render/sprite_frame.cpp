/*
 * Turns plist sheets into named frames and keeps them in one shared cache. loadSheet() parses a
 * file and passes it to addSheet(), which loads the picture and then makes a frame for each entry.
 * The cache also remembers the names each sheet brought, for dropping them together and for
 * noticing that some have gone. Frames are found by name alone, so a later one replaces an earlier
 * one of the same name, whatever sheet it came from.
 */
#include "engine/render/sprite_frame.h"

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/io/plist.h"

namespace engine {
namespace {

std::string besides(const std::string& path, const std::string& name) {
    // Without a slash, find_last_of() gives npos, and adding 1 wraps to 0, so the name stands
    // alone. "ui/a.plist" with "b.png" gives "ui/b.png".
    return path.substr(0, path.find_last_of('/') + 1) + name;
}

SpriteFrame* readFrame(Texture* texture, const Value& entry) {
    return SpriteFrame::create(texture, entry["frame"].rect(), entry["rotated"].truth(),
                               entry["offset"].point(), entry["sourceSize"].size());
}

}  // namespace

std::string sheetPicture(const std::string& plist, const Value& sheet) {
    const std::string& named = sheet["metadata"]["textureFileName"].text();
    return named.empty() ? plist.substr(0, plist.find_last_of('.')) + ".png" : besides(plist, named);
}

SpriteFrame* SpriteFrame::create(Texture* texture, Rect rect, bool rotated, Vec2 offset, Size original) {
    auto* frame = new SpriteFrame();
    frame->texture_ = texture;
    frame->rect_ = rect;
    frame->rotated_ = rotated;
    frame->offset_ = offset;
    // A default size means that nothing was trimmed, so the rectangle's own size serves.
    frame->original_ = original == Size() ? rect.size : original;
    frame->autorelease();
    return frame;
}

bool FrameCache::isWhole(const std::string& plist) const {
    const auto sheet = sheets_.find(plist);
    return sheet != sheets_.end() && std::all_of(sheet->second.begin(), sheet->second.end(),
                                                 [this](const auto& name) { return find(name); });
}

bool FrameCache::loadSheet(const std::string& plist) {
    return isWhole(plist) || addSheet(plist, readPlist(plist));
}

bool FrameCache::addSheet(const std::string& plist, const Value& sheet) {
    if (isWhole(plist)) return true;
    const Value::Dictionary& entries = sheet["frames"].entries();
    if (entries.empty()) {
        if (sheet) log("sheet " + plist + ": has no frames");
        notices().post(fileUnreadable, plist);
        return false;
    }
    Texture* texture = textures().load(sheetPicture(plist, sheet));
    // Nothing is recorded before this point, so the next request tries again.
    if (!texture) return false;
    std::vector<std::string>& names = sheets_[plist];
    // The sheet may be listed already but have lost frames; without this its names would be listed
    // twice.
    names.clear();
    for (const auto& [name, entry] : entries) {
        add(name, readFrame(texture, entry));
        names.push_back(name);
    }
    return true;
}

void FrameCache::dropSheet(const std::string& plist) {
    const auto sheet = sheets_.find(plist);
    if (sheet == sheets_.end()) return;
    for (const std::string& name : sheet->second) drop(name);
    sheets_.erase(sheet);
}

void FrameCache::add(const std::string& name, SpriteFrame* frame) {
    frame->setName(name);
    frames_[name] = frame;
}

void FrameCache::drop(const std::string& name) { frames_.erase(name); }

SpriteFrame* FrameCache::find(const std::string& name) const {
    const auto found = frames_.find(name);
    return found == frames_.end() ? nullptr : found->second.get();
}

void FrameCache::dropUnused() {
    for (auto entry = frames_.begin(); entry != frames_.end();) {
        // One reference is the cache's own. Frames hold their textures, so call this before the
        // texture cache's dropUnused() to let those go as well.
        entry = entry->second->references() == 1 ? frames_.erase(entry) : std::next(entry);
    }
}

void FrameCache::clear() {
    frames_.clear();
    sheets_.clear();
}

FrameCache& frames() {
    static FrameCache& cache = *new FrameCache;
    return cache;
}

}  // namespace engine
