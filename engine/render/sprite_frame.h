#pragma once
// A named part of a sheet, and the cache of all frames that are loaded.

#include <string>
#include <unordered_map>

#include "engine/render/texture.h"

namespace engine {

class SpriteFrame : public Object {
  public:
    // `rect` in texture pixels from the top left; a rotated frame lies on its side in the sheet.
    static SpriteFrame* create(Texture* texture, Rect rect, bool rotated = false, Vec2 offset = {},
                               Size original = {});
    Texture* texture() const { return texture_; }
    const Rect& rect() const { return rect_; }
    bool rotated() const { return rotated_; }
    // From the centre of the untrimmed picture to that of the trimmed one.
    Vec2 offset() const { return offset_; }
    Size originalSize() const { return original_; }
    // As it was last added to the cache.
    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }

  private:
    Ref<Texture> texture_;
    Rect rect_;
    bool rotated_ = false;
    Vec2 offset_;
    Size original_;
    std::string name_;
};

class Value;
// The picture that a sheet's frames are part of.
std::string sheetPicture(const std::string& plist, const Value& sheet);

class FrameCache {
  public:
    // Reads a .plist sheet; false, with a log line, when it or its picture cannot be loaded.
    bool loadSheet(const std::string& plist);
    // The same for one that has been read already.
    bool addSheet(const std::string& plist, const Value& sheet);
    void dropSheet(const std::string& plist);
    void add(const std::string& name, SpriteFrame* frame);
    void drop(const std::string& name);
    SpriteFrame* find(const std::string& name) const;
    void dropUnused();
    void clear();

  private:
    // A sheet that lost a frame has to be read again when it is next asked for.
    bool isWhole(const std::string& plist) const;

    std::unordered_map<std::string, Ref<SpriteFrame>> frames_;
    std::unordered_map<std::string, std::vector<std::string>> sheets_;
};

FrameCache& frames();

}  // namespace engine
