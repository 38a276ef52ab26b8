#include "app/workshop/workshop_pages.h"
#include "cache/PlayerCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/gear.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "tables/equip.h"
#include "tables/global_value.h"

static constexpr int64_t TOP_COMPOSABLE = 4;

static std::string chanceText(const TAB_RuneComp& recipe) {
    char text[32];
    std::snprintf(text, sizeof text, "%g%%", double(recipe.Probability) / 100);
    return text;
}

// Picks runes of one kind, of the lowest possible quality: `wanted` runes if a kind has that many, else all runes of a
// kind that has at least `least`.
static Items spareRunes(size_t wanted, size_t least) {
    std::map<std::pair<int64_t, int64_t>, Items> kinds;
    for (const ItemPtr& rune : unworn(BT_RUNE))
        if (const int64_t quality = rowOf(rune).Quality; quality >= 1 && quality <= TOP_COMPOSABLE)
            kinds[{quality, rune->configid}].push_back(rune);
    for (const size_t enough : {wanted, least})
        for (auto& [kind, runes] : kinds) {
            if (runes.size() < enough) continue;
            runes.resize(std::min(runes.size(), wanted));
            return runes;
        }
    return {};
}

static void tellLeftovers(const std::vector<item::Award>& award) {
    if (award.size() < 2) return g_award(award);
    const auto first = g_tab<TAB_Item>(award[0].configid), second = g_tab<TAB_Item>(award[1].configid);
    const auto color = [](const TAB_Item& item) { return g_tab<TAB_Color>(item.Quality)->s_Color; };
    g_showListTips(
        g_getStrById(1641 /*返还%s%s×%s%s%s×%s*/, {award[0].configid, color(*first), first->s_Name, award[0].count,
                                                   award[1].configid, second->s_Name, color(*second), award[1].count}));
}

RunePage::RunePage(Workshop& shop) : _shop(shop) {
    _panel["Button_rune_compose"].onTap([this] { autoFill(); });
    _panel["Button_oneclick"].onTap([this] { compose(); });
    _panel["Button_skill_show"].onTap([] { g_openDlgWithName("UIMyHeroSkill"); });
    _panel["Button_melting"].onTap([] { g_openDlgWithName("UIEquipSmelReward"); });
    _panel["Button_go_rune"].onTap([] {
        if (g_checkCanJump(source::RuneRefining)) g_openDlgWithName("UIEquipRune", DlgManager::_ui);
    });
    shop.addReddot(_panel["Button_melting"], [] { return PlayerCache->reddotEquipMelting(); }, {.dx = -12, .dy = -8});
    loopEffect(_panel["Panel_melting_glow"], 34);
    _runeNum.range(LEAST, SLOTS);
    _runeNum.set(SLOTS);
}

void RunePage::take(const Items& runes) {
    _selectRune = runes;
    _selectRune.resize(std::min<size_t>(runes.size(), SLOTS));
    draw();
}

const TAB_RuneComp* RunePage::recipe() const {
    if (_selectRune.size() < LEAST) return nullptr;
    for (const TAB_RuneComp& row : g_tabSrc<TAB_RuneComp>())
        if (row.Itemid == _selectRune[0]->configid && size_t(row.NeedNum) == _selectRune.size()) return &row;
    return nullptr;
}

void RunePage::draw() {
    _selectRune = itemsById(idsOf(_selectRune));
    for (size_t i = 0; i < SLOTS; i++)
        _slots.draw(int64_t(i) + 1, Slot::holding(i < _selectRune.size() ? gearIcon(*_selectRune[i]) : nullptr));
    _panel["Button_go_rune"].setGrey(g_player.runeacquired <= 0);
    drawRecipe();
    drawSmelt();
}

void RunePage::drawRecipe() {
    const TAB_RuneComp* const row = recipe();
    Node& result = _panel["Panel_rune_high"].onTap(nullptr);
    result.clear();
    _panel["Text_need_num"].setVisible(!row).setText(
        g_getStrById(_selectRune.size() < LEAST ? 871 /*请至少选择两枚相同的印记*/ : 364 /*没有可合成的印记*/));
    _panel["Panel_success"].setVisible(row);
    if (!row) return;
    _panel["Text_success"].setText({g_getStrById(347 /*成功率：*/), chanceText(*row)});
    drawCost(_panel["Panel_success_cost"], row->u_Consume.pairs(), 1, CostLook::Price);
    showIcon(result, itemIcon(row->u_Success[0][0]));
    g_showItemTips(result, int64_t(row->u_Success[0][0]));
}

void RunePage::drawSmelt() {
    const int64_t cap = globalValue(SMELTING_BAR);
    Node& melt = _panel["Panel_melting_effect"];  // as high as its tube, and rises from below it
    const float part = float(percentOf(within(g_player.smelt, 0, cap), cap) / 100);
    melt.setPosition(0, (part - 1) * melt.arrangement().height);
    _panel["Text_melting_num"].setText(g_player.smelt);
}

void RunePage::openPicker() {
    g_openDlgWithName("UIEquipRuneSelect", DlgManager::_window, std::make_shared<Items>(_selectRune));
}

void RunePage::autoFill() {
    g_checkWeakGuideOver(_shop.name());
    take(spareRunes(size_t(_runeNum.value()), LEAST));
    if (_selectRune.empty()) g_showTipsById(364 /*没有可合成的印记*/);
}

void RunePage::compose() {
    g_checkWeakGuideOver(_shop.name());
    if (_selectRune.size() < LEAST) {
        take({});
        return g_showTipsById(871 /*请至少选择两枚相同的印记*/);
    }
    const TAB_RuneComp* const row = recipe();
    if (!row) return g_showTipsById(364 /*没有可合成的印记*/);
    if (row->NeedLv > g_player.lv) return g_showTipsById(7 /*%s级开启*/, {row->NeedLv});
    if (!holdsOr(Short::Offer, row->u_Consume.pairs())) return;

    using Answer = item::MSG_ITEM_COMPOSE_RUNE_RESP;
    const int64_t position = row - g_tabSrc<TAB_RuneComp>().begin() + 1;  // the server counts rows, not ids
    const auto start = [this,
                        request = item::MSG_ITEM_COMPOSE_RUNE_REQ{.configid = position, .itemid = idsOf(_selectRune)}] {
        _shop.forge<Answer>(_panel["Panel_effect_rune"], 48, "animation_1", request,
                            [this](const Answer& answer) { composed(answer); });
    };
    if (_selectRune.size() == SLOTS) return start();
    _shop.confirm(g_getStrById(3325 /*当前成功率为%s，放入更多…*/, {chanceText(*row)}), start, {.rich = true});
}

void RunePage::composed(const item::MSG_ITEM_COMPOSE_RUNE_RESP& answer) {
    if (answer.succ) {
        g_award(answer.award);
    } else {
        g_showTipsById(462 /*合成失败*/);
        tellLeftovers(answer.award);
    }
    take({});
}
