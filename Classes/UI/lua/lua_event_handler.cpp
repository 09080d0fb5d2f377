/*
 * Turns events of the engine and the game into calls of one script function. Plain news goes
 * through tell, which drops the result; a table's questions about count, size, cells and taps call
 * the function directly and use its answer. One handler for the application as a whole sits in a
 * static reference, made at the first request.
 */
#include "Classes/UI/lua/lua_event_handler.h"

#include <algorithm>

namespace {

// All sizes are asked for at once.
constexpr int mostCells = 10000;

engine::Ref<LuaEventHandler>& application() {
    // The reference is allocated and not freed, so no destructor runs for it at exit, after other
    // statics have gone.
    static engine::Ref<LuaEventHandler>& handler = *new engine::Ref<LuaEventHandler>;
    return handler;
}

}  // namespace

LuaEventHandler* LuaEventHandler::create(const engine::ScriptFunction& handler) {
    LuaEventHandler* made = create();
    made->handle(handler);
    handler.endWith(made);
    return made;
}

LuaEventHandler* LuaEventHandler::createAppHandler(const engine::ScriptFunction& handler) {
    // A later call only swaps the function, so a pointer handed out earlier still names the
    // handler in use.
    if (!application()) application() = create();
    application()->handle(handler);
    return application();
}

void LuaEventHandler::applicationStateChange(ApplicationState state) {
    if (application()) application()->tell({state});
}

LuaEventHandler* LuaEventHandler::handleHttpRequest(engine::HttpRequest* request,
                                                    const engine::ScriptFunction& handler) {
    handle(handler);
    // Must be set before the request is sent: the callback below holds a bare this and relies on
    // the target to keep it alive.
    request->target = this;
    request->onAnswer = [this](const engine::HttpResponse& response) {
        const auto answer = engine::Ref<ScriptHttpResponse>::adopt(new ScriptHttpResponse);
        answer->succeeded = response.succeeded;
        answer->status = response.status;
        answer->body.assign(response.body.begin(), response.body.end());
        tell({answer.get(), this});
    };
    engine::scriptHttp().send(request);
    return this;
}

void LuaEventHandler::handle(engine::LayoutAnimations* animations) {
    // The weak pointer yields null once the handler is gone. Otherwise held keeps it alive until
    // tell returns, even if the script lets go of it meanwhile.
    animations->onCompleted([handler = engine::Weak<LuaEventHandler>(this)](engine::LayoutAnimations* sender,
                                                                            const std::string& sequence) {
        if (const engine::Ref<LuaEventHandler> held = handler.get())
            held->tell({sender, sequence, held.get()});
    });
}

engine::Size LuaEventHandler::cellSize(engine::TableView* table, size_t index) {
    return handler_({"cellSize", table, index})->size();
}

engine::TableCell* LuaEventHandler::cellAt(engine::TableView* table, size_t index) {
    engine::TableCell* spare = table->reusableCell();
    // The script may fill the spare cell and return it. If it returns no cell, the table gets the
    // spare, or a new one when there was none to reuse.
    if (auto* cell = handler_({"cellAtIndex", table, index, spare}).as<engine::TableCell*>()) return cell;
    return spare ? spare : engine::TableCell::create();
}

// One cell where the script does not say how many.
size_t LuaEventHandler::cellCount(engine::TableView* table) {
    const engine::ScriptResult count = handler_({"numberOfCells", table});
    // A failed call gives an empty table. An answer of -3 becomes 0, one of 25000 becomes 10000.
    return count.succeeded() ? static_cast<size_t>(std::clamp(count->answer(1), 0, mostCells)) : 0;
}

bool LuaEventHandler::isTappable(const engine::TableCell* cell) {
    return handler_({"isTappable", cell->parent(), cell->index()})->truth();
}

void LuaEventHandler::cellTouched(engine::TableView* table, engine::TableCell* cell) {
    tell({"cellTouched", table, cell});
}
