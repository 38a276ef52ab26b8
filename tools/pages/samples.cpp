// Screens as players see them, with everything around them: reward and confirm. The layouts are the shipped
// ones, only what they show is made up.
#include "frame/frame.h"
#include "kit/rich_text.h"
#include "pages/page.h"
#include "platform/widgets/stage.h"

static void addCity(Stage& stage) {
    for (const char* layer : {"sky", "lake", "ground", "front"})
        stage.root.add(std::make_unique<Node>(Node::Kind::Image))
            .setPicture({"place/town/", layer})
            .setSize(720, 1280)
            .setPosition(360, 640);
}

static void addBars(Stage& stage, int current) {
    Node& title = stage.root.add(widgetFrom("res/ccs/UIMainHomeTitle.csb")).setFill();
    title["Image_head"].setPicture("res/icon/HeroHead/herohead_32005.png");
    title["Text_name"].setText("灯下小满");
    title["Text_vip_num"].setText("V3");
    title["Text_level_num"].setText("Lv 42");
    title["Text_power_num"].setText("286540");
    title["LoadingBar_exp"].setPercent(62);
    title["Text_coins_num"].setText("128.6万");
    title["Text_diamond_num"].setText("3,480");
    Node& bar = stage.root.add(widgetFrom("res/ccs/UIMainHome.csb")).setFill();
    static constexpr const char* NAMES[] = {"主城", "英雄", "背包", "征战", "冒险", "公会", "神器"};
    for (int i = 0; i < 7; ++i) {
        Node& button = bar[{"Button_btn_func", 6 + i}];
        button["Text_func_name"].setText(NAMES[i]);
        button["Text_openlv"].parent->setVisible(false);
        button.setBright(i != current).setDot(i == 1 || i == 4, -18, -20);
    }
}

PAGE(reward) {
    addCity(stage);
    addBars(stage, 0);
    g_manager->root.setZ(1);
    g_openDlgWithName("UIReward", DlgManager::_window, sampleOf("UIReward"));
}

PAGE(confirm) {
    addCity(stage);
    addBars(stage, 0);
    Node& dialog = stage.root.add(widgetFrom("res/ccs/UISureAgain.csb")).setFill();
    setQuestion(dialog["Text_tips"],
                "是否花费#I(T0)res/icon/Item/item_8002.png#C(#1580C4)50 #C(#FFFFFF)购买英雄栏位？");
}
