#include "kit/main_screens.h"

#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "platform/widgets/theme.h"

void openMainScreens() {
    AudioUtils::setMusicVolume(1);  // the prologue has lowered it
    g_openDlgWithName("UICityActivity", DlgManager::_ui, {}, 999);
    constexpr int BELOW_POPUPS = -1;  // some popups open before the bars
    g_openDlgWithName("UIMainHomeTitle", DlgManager::_window, {}, BELOW_POPUPS);
    g_openDlgWithName("UIMainHome", DlgManager::_window, {}, BELOW_POPUPS);
    g_openDlgWithName("UICity", DlgManager::_view);
    g_openDlgWithName("UIMainHomeChat", DlgManager::_window, {}, BELOW_POPUPS);
    Node& dark = g_manager->root.add(std::make_unique<Node>(Node::Kind::Panel));  // the town fades in from black
    dark.setStyle("black").setTouchable(false).setFill();
    dark.run(sequence({fadeTo(0, .35), call([&dark] { dark.remove(); })}));
}

std::string_view hiddenBars(const Node& screen) {
    for (const auto& part : screen.children)
        if (const std::string_view hidden = part->look()["hides"]; part->visible() && !hidden.empty()) return hidden;
    return "";
}

Node* topmostPage() {
    for (int layer = DlgManager::_tips; layer >= DlgManager::_view; layer--) {
        const auto& screens = g_manager->root.children[size_t(layer)]->children;
        for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen)
            if ((*screen)->visible() && !hiddenBars(**screen).empty()) return screen->get();
    }
    return nullptr;
}

bool givesWay(const UIBase& bar) {
    const Node* const page = topmostPage();
    if (!page) return false;
    const auto names = splitText(hiddenBars(*page), " ");
    return std::find(names.begin(), names.end(), bar.name()) != names.end();
}
