#include "app/activity/games/game_page.h"

#include "kit/amount.h"
#include "kit/follow.h"
#include "kit/hero_view.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "platform/device/files.h"
#include "tables/local_data.h"

Rule GamePage::ruleOf(int64_t type, size_t place) const {
    for (const Rule& rule : reader->rule)
        if (rule.ruletype == type && place-- == 0) return rule;
    return {};
}

void GamePage::drawHeading(Node& time, Countdown how) {
    nodes["Text_title"].setText(reader->activityname);
    if (!how.text) how.text = TIME_LEFT;
    countdown(time, reader->endtime, std::move(how));
}

bool GamePage::operateThen(const Rule& rule, std::vector<int64_t> param, std::function<void(const Operated&)> done) {
    return submit(activity::MSG_ACTIVITY_OPERATION_REQ{.gmid = gmid, .index = rule.index, .param = std::move(param)},
                  [done = std::move(done)](const Operated& answer) { done(answer); }, {.alone = true});
}

item::Award awardOf(int64_t configid, int64_t count) { return {.configid = configid, .count = count}; }
Words iconPath(int64_t icon) { return {"res/icon/Item/item_", icon, ".png"}; }
std::string_view itemName(int64_t configid) { return g_tab<TAB_Item>(configid)->s_Name; }

static void drawItemPicture(Node& image, int64_t configid) {
    g_showItemTips(image.setPicture(iconPath(g_tab<TAB_Item>(configid)->Icon)), configid);
}

void drawHolding(Node& image, Node& number, int64_t configid) {
    drawItemPicture(image, configid);
    showHeld(number, configid);
}

void drawItemSlot(Node& slot, const item::Award& award) {
    showIcon(slot, itemIcon(award));
    g_showItemTips(slot, award.configid);
}

void openItemDetails(int64_t configid) {
    const auto item = g_tab<TAB_Item>(configid);
    if (item->ItemType == IT_HERO_ITEM) return previewHero(item->HeroID);
    openItem(configid);
}

static std::optional<battle::BattleData> localReport(int64_t id) {
    const std::string path = Words{"res/report/", id, ".bin"}.text, file = g_getdecode(path);
    battle::BattleData record;
    if (file.empty()) return std::nullopt;
    if (decode(typeOf(&record), readFile(path), &record) && !record.round.empty()) return record;
    report({file, ": no battle that can be read"});
    return std::nullopt;
}

void g_playLocalReport(int64_t id) {
    if (const auto record = localReport(id)) playHere(*record);
}

void offerLocalReport(Node& button, int64_t id) {
    button.setVisible(id > 0 && localReport(id)).onTap([id] { g_playLocalReport(id); });
}

void drawPoolAndRules(Node& layout, std::vector<PoolLine> pool, const std::string& rules) {
    layout["ListView_1"].fill(std::move(pool), [](Node& row, const PoolLine& line) {
        drawItemPicture(row["Image_item"], line.configid);
        row["Text_left"].setText({itemName(line.configid), timesText(line.count)});
        row["Text_right"].setText({line.drawn, "/", line.total});
    });
    const std::vector<std::string_view> parts = splitText(rules, "|");
    layout["ListView_2"].fill(std::vector<std::string>(parts.begin(), parts.end()),
                              [](Node& row, const std::string& part) { setRich(row["Text_ListView2"], part); });
}
