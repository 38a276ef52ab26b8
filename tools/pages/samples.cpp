// Screens as players see them, with everything around them: bag, reward, confirm and shop. The layouts are the shipped
// ones, only what they show is made up.
#include "kit/scenery.h"
#include "pages/page.h"
#include "platform/stage.h"

namespace {
struct Item {
    int quality;
    const char *icon, *count, *name;
};

static constexpr Color qualities[] = {{0x74, 0x74, 0x74}, {0x20, 0xCF, 0x9B}, {0x49, 0xC5, 0xFF},
                                      {0xBE, 0x69, 0xFF}, {0xF6, 0x9D, 0x1E}, {0xFF, 0x2C, 0x5E}};

void show(Node& slot, const Item& item, float size = 120) {
    auto icon = widgetFrom("res/ccs/ItemShow.csb");
    (*icon)["Image_bg"].setPicture({"quality_bg_", item.quality, ".png"});
    (*icon)["Image_icon"].setPicture({"res/icon/", item.icon, ".png"});
    (*icon)["Text_num"].setText(item.count);
    icon->setAnchor(.5f, .5f).setScale(size / 120);
    slot.show(std::move(icon));
}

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
        Node& button = bar[Words({"Button_btn_func", 6 + i}).text];
        button["Text_func_name"].setText(names[i]);
        button["Text_openlv"].parent->setVisible(false);
        button.setBright(i != current).setDot(i == 1 || i == 4, -18, -20);
    }
}
}  // namespace

PAGE(bag) {
    static const std::vector<Item> items = {
        {6, "Item/item_10001", "2"},    {5, "Item/item_1003", "18"}, {5, "Item/item_3000", "3"},
        {5, "Item/item_3004", "1"},     {5, "Item/item_1100", "64"}, {4, "Item/item_1008", "126"},
        {4, "Item/item_3003", "7"},     {4, "Item/item_9001", "12"}, {4, "Item/item_1101", "30"},
        {4, "Item/item_1007", "5"},     {4, "Item/item_1105", "9"},  {3, "Item/item_1002", "86"},
        {3, "Item/item_1004", "44"},    {3, "Item/item_1103", "15"}, {3, "Item/item_9000", "8"},
        {3, "Item/item_1099", "1,240"}, {3, "Item/item_10002", "2"}, {2, "Item/item_1102", "57"},
        {2, "Item/item_3001", "4"},     {2, "Item/item_1007", "31"}, {2, "Item/item_1004", "19"},
        {2, "Item/item_1104", "3.2万"}, {1, "Item/item_3002", "22"}, {1, "Item/item_1099", "8.6万"},
        {1, "Item/item_1104", "410"},   {1, "Item/item_1102", "96"}, {1, "Item/item_1004", "12"},
        {1, "Item/item_9000", "3"}};
    Node& bag = stage.root.add(widgetFrom("res/ccs/UIBag.csb")).setFill();
    bag["Button_sell"].setVisible(false);
    bag["Button_type_2"].setBright(false);
    bag["Button_type_3"].setDot(true, -10, -6);
    bag["ListView_equip"].fill(items, [](Node& cell, const Item& item) { show(cell, item); });
    addBars(stage, 2);
}

PAGE(reward) {
    addCity(stage);
    addBars(stage, 0);
    Node& reward = stage.root.add(widgetFrom("res/ccs/UIReward.csb")).setFill();
    reward["Text_title"].setVisible(false);
    static const std::vector<Item> items = {
        {4, "Item/item_1003", "10", "高级召唤券"}, {5, "HeroHead/herohead_22004", "", "月砂"},
        {3, "Item/item_1099", "200", "进阶石"},    {2, "Item/item_8005", "5万", "英雄经验"},
        {1, "Item/item_8001", "20万", "金币"},     {4, "Item/item_8002", "300", "钻石"},
        {5, "Item/item_3004", "1", "王者宝箱"},    {3, "Item/item_7002", "2", "法师印记"}};
    reward["ListView_reward"].fill(items, [](Node& cell, const Item& item) {
        show(cell["Panel_item"], item);
        cell["Text_name"].setText(item.name).setColor(qualities[item.quality]);
    });
}

PAGE(confirm) {
    page_bag(stage);
    Node& dialog = stage.root.add(widgetFrom("res/ccs/UISureAgain.csb")).setFill();
    std::vector<Run> runs(4);
    runs[0].text = "是否花费";
    runs[1].picture = "res/icon/Item/item_8002.png", runs[1].box = {50, 50};
    runs[2].text = "50", runs[2].color = {0x15, 0x80, 0xC4}, runs[2].bold = true;
    runs[3].text = " 购买英雄栏位？";
    dialog["Text_tips"].setRuns(std::move(runs));
}

PAGE(shop) {
    struct Goods {
        Item item;
        const char *price, *limit, *off;
        int currency;
        bool sold, exclusive;
    };
    static const std::vector<Goods> all = {
        {{4, "Item/item_1003", "10", "高级召唤券"}, "2,700", "每日 0/1", "9折", 8002, false, false},
        {{3, "Item/item_1002", "5", "初级召唤券"}, "480", "每日 2/5", "", 8002, false, false},
        {{5, "Item/item_3000", "1", "灵髓宝具箱"}, "1,280", "每周 0/2", "7折", 8002, false, true},
        {{2, "Item/item_8005", "5万", "英雄经验"}, "12万", "每日 1/3", "", 8001, false, false},
        {{3, "Item/item_1099", "100", "进阶石"}, "24万", "每日 3/3", "", 8001, true, false},
        {{4, "Item/item_7001", "1", "战士印记"}, "860", "每周 0/1", "", 8002, false, false},
        {{1, "Item/item_1007", "2", "竞技门票"}, "60", "每日 0/4", "", 8002, false, false},
        {{2, "Item/item_1102", "1", "活力药水"}, "8万", "每日 0/2", "8折", 8001, false, false},
        {{4, "Item/item_1103", "3", "王者钥匙"}, "320", "每周 1/3", "", 8002, false, false}};
    Node& shop = stage.root.add(widgetFrom("res/ccs/UIShopCentre.csb")).setFill();
    shop["Button_type_1"].setBright(false);
    shop["ListView_shop"].fill(all, [](Node& cell, const Goods& goods) {
        show(cell["Panel_item"], goods.item, 90);
        cell["Text_item_name"].setText(goods.item.name).setColor(qualities[goods.item.quality]);
        cell["Text_purchase"].setText(goods.limit);
        cell["Image_item_icon"].setPicture({"res/icon/Item/item_", goods.currency, ".png"});
        cell["Text_cost_num"].setText(goods.price);
        cell["Image_off"].setVisible(*goods.off);
        cell["Text_off"].setText(goods.off);
        cell["Image_soldout"].setVisible(goods.sold);
        cell["Image_exclusive"].setVisible(goods.exclusive);
    });
    shop["Image_cost_coin_1"].setPicture("res/icon/Item/item_8002.png");
    shop["Text_cost_coin_1"].setText("3,480");
    shop["Image_cost_coin_2"].setPicture("res/icon/Item/item_8001.png");
    shop["Text_cost_coin_2"].setText("128.6万");
    shop["Text_refresh_free"].setText("免费刷新(2/3)");
    shop["Button_refresh_free"].setDot(true, -8, -8);
    addBars(stage, 0);
}
