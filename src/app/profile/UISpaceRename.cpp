#include "cache/player.h"
#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/global_value.h"

// A new name: the first for nothing, every later one for diamonds.
class UISpaceRename : public UIBase {
    const bool free = g_player.changenamenum == 0;
    const std::string price = g_getStrById(673 /*改名需要%s%s*/, {DIAMONDS, 200});

    void onInit() override {
        nodes["Text_name_free"].setVisible(free);
        setRich(nodes["Text_name_cost"], price).setVisible(!free);
        nodes["Button_sure"].onTap([this] { offer(nodes["TextField_name"].text()); });
    }

    static TextId refusalOf(const std::string& name) {  // a text id; 0: none
        if (name.empty()) return 671 /*请输入名字*/;
        if (!g_checkDesIsOk(name)) return 494 /*内容含有不当词语或特殊字…*/;
        if (g_strRellen(name) > globalValue(LONGEST_PLAYER_NAME)) return 1729 /*名字过长*/;
        if (g_strRellen(name) < globalValue(SHORTEST_PLAYER_NAME)) return 1728 /*名字过短*/;
        return filter_spec_chars(name) ? 2737 /*名字中含有不能使用的字符*/ : 0;
    }

    void offer(const std::string& name) {
        if (const TextId refusal = refusalOf(name)) return g_showTipsById(refusal);
        confirm(free ? g_getStrById(1934 /*首次改名免费，确定使用这…*/) : price, [name] { rename(name); },
                {.rich = !free});
    }

    static void rename(const std::string& name) {
        const auto renamed = [name](const player::MSG_PLAYER_CHANGENAME_RESP& answer) {
            g_player.changenamenum = std::max<int64_t>(answer.changenamenum, 1);
            g_player.name = name;
            if (UIBase* profile = g_manager->find("UISpace")) profile->drawUI();
            g_closeDlgWithName("UISpaceRename");
        };
        g_submit(player::MSG_PLAYER_CHANGENAME_REQ{.name = name}, renamed, {.toast = 1936 /*改名成功*/, .alone = true});
    }
};
SCREEN(UISpaceRename)
