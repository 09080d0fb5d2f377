#include "engine/render/loading.h"

#include <memory>

#include "engine/base/worker.h"
#include "engine/io/files.h"
#include "engine/io/plist.h"
#include "engine/render/sprite_frame.h"

namespace engine {
namespace {

// What has come stays until the whole list is there, whatever is purged meanwhile.
using Held = std::shared_ptr<std::vector<Ref<Object>>>;

// Reading is quick, and only the game thread knows where the files lie.
void fetch(const std::string& path, TextureKind kind, std::function<void(Texture*)> then) {
    if (Texture* known = textures().find(path, kind)) return then(known);
    Bytes bytes = files().read(path);
    if (bytes.empty()) return;
    worker().run([bytes = std::move(bytes), path] { return decodeImage(bytes, path); },
                 [path, kind, then = std::move(then)](const Image& image) {
                     if (Texture* texture = textures().add(path, image, kind)) then(texture);
                 });
}

void fetchSheet(const std::string& path, const Held& held) {
    std::string text = files().readText(path);
    if (text.empty()) return;
    worker().run([text = std::move(text), path] { return parsePlist(text, path); },
                 [path, held](const Value& sheet) {
                     if (!sheet) return;
                     fetch(sheetPicture(path, sheet), TextureKind::colour, [path, sheet, held](Texture*) {
                         frames().addSheet(path, sheet);
                         for (const auto& entry : sheet["frames"].entries())
                             held->emplace_back(frames().find(entry.first));
                     });
                 });
}

}  // namespace

void loadAhead(Object* owner, const PictureList& list, std::function<void()> ready) {
    const auto held = std::make_shared<std::vector<Ref<Object>>>();
    const auto hold = [held](Texture* texture) { held->emplace_back(texture); };
    for (const std::string& path : list.sheets) fetchSheet(path, held);
    for (const std::string& path : list.pictures) fetch(path, TextureKind::colour, hold);
    for (const std::string& path : list.masks) fetch(path, TextureKind::alphaOnly, hold);
    // Jobs are answered in turn. The first of these follows the sheets, the second the pictures they named.
    worker().run([] {},
                 [held, owner = Weak<Object>(owner), ready = std::move(ready)] {
                     worker().run([] {},
                                  [held, owner, ready] {
                                      if (const Ref<Object> alive = owner.get()) ready();
                                  });
                 });
}

}  // namespace engine
