/*
 * Ties the two mail screens to their builders: the mailbox is returned as a node, the editor opens
 * itself with the first argument's text.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/mail/mail_editor.h"
#include "Classes/UI/mail/mail_panel.h"

void addMailScreens() {
    addLoadedScreen(screens::mail, noPictures, [](const auto&) { return QXMailPanle::create(); });
    engine::addScreen(screens::writeMail, [](const engine::ScreenArguments& arguments) {
        QXMailEditorPanle::open(engine::argumentAt(arguments, 0).text());
    });
}
