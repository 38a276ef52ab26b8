#include "app/expedition/expedition_widgets.h"

using namespace expedition;

// The building on `block`, which can be used once.
class UIExpedUseBuild : public UIBase {
    const Block block = blockFrom(_args["block"]);

    void onInit() override {
        nodes["Button_challenge"].onTap([this] { use(); });
        drawUI();
        submit(MSG_EXPEDITION_HERO_LIST_REQ{}, [this] { show(); }, {.hide = true});
    }

    void drawUI() override {
        const bool used = ExpeditionCache->isOpened(block.blockid);
        nodes["Text_player_name"].setText(block.event()->s_Name);
        nodes["Text_integral"].setText(block.event()->s_Describe);
        nodes["Image_build"].setPicture(buildingPicture(block, used));
        nodes["Button_challenge"].setGrey(used);
        nodes["Text_challenge"].setText(used ? g_getStrById(3217 /*已使用*/) : "使用");
    }

    TextId successText() const {
        switch (block.kind()) {
            case Kind::Healing:
                return 3196 /*存活的英雄恢复了生命*/;
            case Kind::Revival:
                return 3197 /*复活石已生效*/;
            case Kind::Switch:
                return 3199 /*机关已启动*/;
            case Kind::Intelligence:
                return 3200 /*敌人已被削弱*/;
            default:
                return block.event()->SubType == 1 ? 3202 /*紫色法阵已启动*/ : 3201 /*蓝色法阵已启动*/;
        }
    }

    void use() {
        if (ExpeditionCache->isOpened(block.blockid)) return;
        submit(MSG_EXPEDITION_CLICK_REQ{.blockid = block.blockid}, {.toast = successText()});
        close();
    }
};
SAMPLE(UIExpedUseBuild, {{"block", blockArgument({58, 2})}})
SCREEN(UIExpedUseBuild)
