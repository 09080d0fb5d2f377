#pragma once
// Whoever has something to tell tells a script: every event goes to one function, with its name or its
// values. Without a function nothing happens.

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/anim/animation.h"
#include "engine/io/http.h"
#include "engine/layout/animations.h"
#include "engine/scene/layer.h"
#include "engine/script/script_value.h"
#include "engine/ui/control.h"
#include "engine/ui/table_view.h"

class ScriptHttpResponse : public engine::Object {
  public:
    bool succeeded = false;
    int status = 0;
    std::string body;
};

class LuaEventHandler : public engine::Layer,
                        public engine::TableSource,
                        public engine::TableDelegate,
                        public engine::AnimationListener,
                        public QXUIEventDelegate,
                        public QXPageLayerDelegate {
  public:
    enum Key { back, menu };
    enum ApplicationState { background = 2, foreground = 3 };

    static LuaEventHandler* create() { return engine::make<LuaEventHandler>(); }
    static LuaEventHandler* create(const engine::ScriptFunction& handler);
    void handle(const engine::ScriptFunction& handler) { handler_ = handler; }
    const engine::ScriptFunction& getHandler() const { return handler_; }

    // The one that hears of the game as a whole; a later function takes the place of the one before.
    static LuaEventHandler* createAppHandler(const engine::ScriptFunction& handler);
    static void applicationStateChange(ApplicationState state);

    // The request keeps the handler alive. The function gets a ScriptHttpResponse.
    LuaEventHandler* handleHttpRequest(engine::HttpRequest* request, const engine::ScriptFunction& handler);
    LuaEventHandler* handleHttpRequest(engine::HttpRequest* request) {
        return handleHttpRequest(request, handler_);
    }
    void handle(engine::LayoutAnimations* animations);
    void action(engine::Object* sender) { tell({sender}); }
    void controlAction(engine::Control* sender, engine::ControlEvent event) { tell({sender, event}); }

    void keyBack() override { tell({back}); }
    void keyMenu() override { tell({menu}); }
    engine::Size cellSize(engine::TableView* table, size_t index) override;
    engine::TableCell* cellAt(engine::TableView* table, size_t index) override;
    size_t cellCount(engine::TableView* table) override;
    void cellTouched(engine::TableView* table, engine::TableCell* cell) override;
    // Whether the list is there to choose from.
    bool isTappable(const engine::TableCell* cell) override;
    void scrolled(engine::ScrollView*) override { tell({"scrollViewDidScroll"}); }
    void onSectionEnd(int id, const std::string& section) override { tell({id, section}); }
    void nodeDialogYesNo(engine::Node* dialog, bool yes) override { tell({"nodeDialogYesNo", dialog, yes}); }
    void onPageClick(QXPageLayer* pages, int page) override { tell({"onPageClick", pages, page}); }
    void onMoveEnded(QXPageLayer* pages) override { tell({"onMoveEnded", pages}); }
    void onPageLayerStartToScroll(QXPageLayer* pages) override { tell({"onPageLayerStartToScroll", pages}); }

  private:
    // By value: the script may replace the function that is running.
    void tell(engine::ScriptArguments values) const {
        const engine::ScriptFunction function = handler_;
        function(values, 0);
    }

    engine::ScriptFunction handler_;
};
