/*
 * Builds a tree of nodes from a layout file and ties it to its owner. A file is decoded and its
 * class names are checked before a builder makes the nodes, joins children to parents and connects
 * handlers and members. A node that stands for another layout goes back through the same reading,
 * with the list of open files and the budget of the whole screen passed along. A file that cannot
 * be read is logged, posted as a notice and gives null.
 */
#include "engine/layout/layout.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/ui/listener.h"

namespace engine {
namespace {

using namespace layout;

constexpr char subLayoutClass[] = "Layout";

// Looks through the whole tree before anything is built, because creating a node uses the loader
// it finds without a check.
void checkClasses(const NodeData& data) {
    if (data.className != subLayoutClass && !nodeLoaders().find(data.className)) {
        throw std::runtime_error("unknown class \"" + data.className + "\"");
    }
    for (const NodeData& child : data.children) checkClasses(child);
}

// `outer` are the files being read, outermost first.
Node* readNested(const std::string& file, LayoutOwner* owner, const std::vector<std::string>& outer,
                 Budget& budget);

// The owner may end before the nodes that call it.
template <class Handler>
Handler whileAlive(LayoutOwner* owner, Handler handler) {
    if (!handler) return {};
    return [listener = Listener<LayoutOwner>(owner), handler = std::move(handler)](auto... arguments) {
        if (const auto held = listener.hold()) handler(arguments...);
    };
}

}  // namespace

class LayoutBuilder {
  public:
    LayoutBuilder(Document document, LayoutOwner* owner, std::vector<std::string> files, Budget& budget)
        : document_(std::move(document)), owner_(owner), files_(std::move(files)), budget_(budget) {}

    Node* build() {
        // Must exist before the first node, since nodes add their tracks to it while they are
        // made.
        const auto animations = Ref<LayoutAnimations>::adopt(new LayoutAnimations);
        animations_ = animations;
        animations->sequences_ = document_.sequences;
        Node* root = node(document_.root);
        animations->root_ = root;
        root->setUserObject(animations);
        return root;
    }

  private:
    Node* node(const NodeData& data) {
        Node* made = create(data);
        // The first node made is the root, as a parent is made before its children.
        if (!root_) root_ = made;
        for (const Track& track : data.tracks) animations_->tracks_.push_back({made, track});
        for (const NodeData& child : data.children) made->addChild(node(child));
        // The children are complete by now, so the owner hears of them before their parent, and of
        // the root last.
        connect(made, data.properties);
        LayoutOwner* target = find(data.memberTarget);
        if (target && !data.member.empty()) target->assignMember(data.member, made);
        if (owner_) owner_->nodeLoaded(made);
        return made;
    }

    Node* create(const NodeData& data) {
        NodeLoader* loader = nodeLoaders().find(data.className);
        Node* made = nullptr;
        if (data.className == subLayoutClass) {
            LayoutOwner* owner = owner_ ? owner_->ownerOfSubLayout() : nullptr;
            made = readNested(data.properties.text(Property::file), owner, files_, budget_);
            // The sub-layout's root already has the properties from its own file. Those given at
            // this place are laid over them with the plain node loader.
            loader = nodeLoaders().find("Node");
        } else {
            made = loader->create(data.properties);
        }
        // A missing picture or part leaves its place empty; the rest of the screen still works.
        if (!made) made = Node::create();
        loader->apply(made, data.properties);
        return made;
    }

    LayoutOwner* find(Target target) const {
        if (target == Target::owner) return owner_;
        return target == Target::root ? dynamic_cast<LayoutOwner*>(root_) : nullptr;
    }

    void connect(Node* made, const Properties& p) const {
        const std::string name = p.text(Property::handler);
        LayoutOwner* target = find(static_cast<Target>(std::max(p.get(Property::handlerTarget, 1), 0)));
        if (name.empty() || !target) return;
        if (auto* item = dynamic_cast<MenuItem*>(made)) {
            item->setCallback(whileAlive(target, target->menuHandler(name)));
        } else if (auto* control = dynamic_cast<Control*>(made)) {
            const auto events = static_cast<ControlEvent>(p.get(Property::events, 0));
            if (auto handler = whileAlive(target, target->controlHandler(name))) {
                control->on(events == ControlEvent::none ? ControlEvent::upInside : events,
                            std::move(handler));
            }
        }
    }

    Document document_;
    LayoutOwner* owner_;
    std::vector<std::string> files_;
    Budget& budget_;
    Node* root_ = nullptr;
    LayoutAnimations* animations_ = nullptr;
};

namespace {

Node* readNested(const std::string& file, LayoutOwner* owner, const std::vector<std::string>& outer,
                 Budget& budget) {
    try {
        // The outermost path comes from the calling code; paths named inside a layout must pass
        // this check.
        if (!outer.empty() && !isSafeRelativePath(file)) throw std::runtime_error("refused path");
        // The outermost file meets an empty list, so eight levels below it are read and a ninth is
        // refused. A file that names one still open, as when A names B and B names A, is refused
        // as well.
        if (outer.size() > deepestSubLayout || std::find(outer.begin(), outer.end(), file) != outer.end()) {
            throw std::runtime_error("layouts within layouts without end");
        }
        const Bytes bytes = files().read(file);
        if (bytes.empty()) throw std::runtime_error("no such file, or an empty one");
        Document document = decode(bytes, budget);
        checkClasses(document.root);
        // A copy for this branch, so the same file may stand twice side by side.
        std::vector<std::string> open = outer;
        open.push_back(file);
        return LayoutBuilder(std::move(document), owner, std::move(open), budget).build();
    } catch (const std::runtime_error& error) {
        // A nested file ends its failure here, so the outer one carries on with an empty place.
        log("layout " + file + ": " + error.what());
        notices().post(fileUnreadable, files().fullPath(file));
        return nullptr;
    }
}

}  // namespace

Node* readLayout(const std::string& file, LayoutOwner* owner) {
    Budget budget;
    return readNested(file, owner, {}, budget);
}

LayoutAnimations* layoutAnimations(const Node* root) {
    // The cast also gives null when the root holds no user object or one of another kind.
    return root ? dynamic_cast<LayoutAnimations*>(root->userObject()) : nullptr;
}

}  // namespace engine
