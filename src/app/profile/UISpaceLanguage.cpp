#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/choice.h"
#include "tables/text.h"

// Another language counts from the next start, so choosing one ends the client.
class UISpaceLanguage : public UIBase {
    Choice language{[this] { showList(false); }};

    static bool isSpoken(const TAB_Language& row) {  // devices say "zh" for the table's "cn"
        return row.s_Type == g_language || (row.s_Type == "cn" && g_language == "zh");
    }

    void onInit() override {
        std::vector<int64_t> ids;
        for (const TAB_Language& row : g_tabSrc<TAB_Language>()) {
            ids.push_back(row.id);
            if (isSpoken(row)) language.choose(row.id);
        }
        nodes["ListView_language"].fill(ids, [this](Node& cell, int64_t id) {
            cell["Text_name"].setText(g_tab<TAB_Language>(id)->s_Word);
            language.add(cell, id);
        });
        nodes["Panel_touch_selsct"].onTap([this] { showList(!nodes["Panel_language_show"].visible()); });
        nodes["Button_reboot"].onTap([this] { reboot(); });
        showList(false);
    }

    void showList(bool open) {
        nodes["Panel_language_show"].setVisible(open);
        nodes["Button_pull_down"].setRotation(open ? -90 : 90);
        const auto chosen = g_tab<TAB_Language>(language.value());
        nodes["Text_language"].setText(chosen->s_Word);
        nodes["Button_reboot"].setGrey(!chosen || isSpoken(*chosen));
    }

    void reboot() {
        const auto row = g_tab<TAB_Language>(language.value());
        if (!row || isSpoken(*row)) return;
        g_language = row->s_Type;
        GameUserDefault::setString("game_language", g_language);
        g_confirm(g_getStrById(3248 /*语言将在重新启动后生效*/), [] { g_manager->quit = true; },
                  {.hideCancel = true, .quit = true, .layer = DlgManager::_tips});
    }
};
SCREEN(UISpaceLanguage)
