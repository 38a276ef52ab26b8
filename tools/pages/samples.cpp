// Screens as players see them, with everything around them: bag, reward, confirm and shop. The layouts are the shipped
// ones, only what they show is made up.
#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/rich_text.h"
#include "kit/scenery.h"
#include "pages/page.h"
#include "platform/stage.h"

namespace {
struct Goods {
    int64_t configid, count;
    void showIn(Node& slot) const { showIcon(slot, itemIcon(configid, count)); }
    void nameIn(Node& text) const {
        const auto item = g_tab<TAB_Item>(configid);
        text.setText(item->s_Name).setColor(g_getColor(item->Quality + 1));
    }
};

void addCity(Stage& stage) {
    for (int number = 6; number >= 1; --number) {
        const CityLayer layer = cityLayer(number);
        stage.root.add(std::make_unique<Node>(Node::Kind::Image))
            .setPicture({"city-", number})
            .setSize(layer.width, layer.height)
            .setPosition(360, 1280 - layer.top - layer.height / 2);
    }
}

void addBars(Stage& stage, int current) {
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
    static constexpr const char* names[] = {"主城", "英雄", "背包", "征战", "冒险", "公会", "神器"};
    for (int i = 0; i < 7; ++i) {
        Node& button = bar[{"Button_btn_func", 6 + i}];
        button["Text_func_name"].setText(names[i]);
        button["Text_openlv"].parent->setVisible(false);
        button.setBright(i != current).setDot(i == 1 || i == 4, -18, -20);
    }
}
}  // namespace

PAGE(bag) {
    static const std::vector<Goods> mixed = {
        {8002, 3480},  {1003, 18},    {3202, 1},     {2023, 1},    {1701102, 1},    // currency to card
        {1400116, 1},  {1400210, 2},  {1400307, 5},  {1400404, 9}, {1400101, 120},  // equipment
        {6011512, 38}, {6011407, 60}, {4101, 24},    {1600046, 9}, {1600051, 47},   // fragments
        {1401100, 1},  {1401111, 3},  {1401122, 12}, {1401133, 2}, {1401143, 1},    // runes
        {111111, 1},   {112343, 1},   {111122, 1},   {111233, 1},  {100001, 1},     // treasures
        {10014, 2},    {10025, 1},    {10036, 3},    {1000901, 8}, {1000948, 1},    // stand-ins, books
        {1001, 12400}, {1005, 30},    {1008, 126},   {1018, 44},   {1033, 32000},   // materials
        {3010, 22},    {3402, 1},     {1037, 410},   {1025, 9600}, {8001, 112000000}};
    stage.setSize({720, 1560});  // a long phone shows all of them
    Node& bag = stage.root.add(widgetFrom("res/ccs/UIBag.csb")).setFill();
    bag["Button_sell"].setVisible(false);
    bag["Button_type_2"].setBright(false);
    bag["Button_type_3"].setDot(true, -10, -6);
    bag["ListView_equip"].fill(mixed, [](Node& cell, const Goods& goods) { goods.showIn(cell); });
    addBars(stage, 2);
}

PAGE(reward) {
    addCity(stage);
    addBars(stage, 0);
    g_manager->root.setZ(1);
    g_openDlgWithName("UIReward", DlgManager::_window, sampleOf("UIReward"));
}

PAGE(confirm) {
    page_bag(stage);
    Node& dialog = stage.root.add(widgetFrom("res/ccs/UISureAgain.csb")).setFill();
    setQuestion(dialog["Text_tips"],
                "是否花费#I(T0)res/icon/Item/item_8002.png#C(#1580C4)50 #C(#FFFFFF)购买英雄栏位？");
}

PAGE(shop) {
    struct Offer {
        Goods goods;
        const char *price, *limit, *off;
        int currency;
        bool sold, exclusive;
    };
    static const std::vector<Offer> all = {{{1003, 10}, "2,700", "每日 0/1", "9折", 8002, false, false},
                                           {{1002, 5}, "480", "每日 2/5", "", 8002, false, false},
                                           {{3402, 1}, "1,280", "每周 0/2", "7折", 8002, false, true},
                                           {{8005, 50000}, "12万", "每日 1/3", "", 8001, false, false},
                                           {{1001, 100}, "24万", "每日 3/3", "", 8001, true, false},
                                           {{1401111, 1}, "860", "每周 0/1", "", 8002, false, false},
                                           {{1007, 2}, "60", "每日 0/4", "", 8002, false, false},
                                           {{1033, 1}, "8万", "每日 0/2", "8折", 8001, false, false},
                                           {{1037, 3}, "320", "每周 1/3", "", 8002, false, false}};
    Node& shop = stage.root.add(widgetFrom("res/ccs/UIShopCentre.csb")).setFill();
    shop["Button_type_1"].setBright(false);
    shop["ListView_shop"].fill(all, [](Node& cell, const Offer& offer) {
        offer.goods.showIn(cell["Panel_item"]);
        offer.goods.nameIn(cell["Text_item_name"]);
        cell["Text_purchase"].setText(offer.limit);
        cell["Image_item_icon"].setPicture({"res/icon/Item/item_", offer.currency, ".png"});
        cell["Text_cost_num"].setText(offer.price);
        cell["Image_off"].setVisible(*offer.off);
        cell["Text_off"].setText(offer.off);
        cell["Image_soldout"].setVisible(offer.sold);
        cell["Image_exclusive"].setVisible(offer.exclusive);
    });
    shop["Image_cost_coin_1"].setPicture("res/icon/Item/item_8002.png");
    shop["Text_cost_coin_1"].setText("3,480");
    shop["Image_cost_coin_2"].setPicture("res/icon/Item/item_8001.png");
    shop["Text_cost_coin_2"].setText("128.6万");
    shop["Text_refresh_free"].setText("免费刷新(2/3)");
    shop["Button_refresh_free"].setDot(true, -8, -8);
    addBars(stage, 0);
}
