#include "app/all_hero/tier_ladder.h"

#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "tables/drop.h"

using namespace competition;

static constexpr int64_t MARKER = 127, JUMP = 171, READY_BOX = 172;  // effects
static constexpr int64_t CAP_PICTURE = 10;
static constexpr float FIGURE_SCALE = .3f, STRIDE = 50;  // the figure walks between the tier's sign and the throne

static void previewBox(const TAB_NationalArena& tier) {
    std::vector<item::Award> rewards;
    for (const TAB_Drop* row : dropRows(tier.RankDropid))
        rewards.push_back({.configid = row->DropItemID, .count = row->MinDropNum});
    g_openRewardBox(rewards, g_getStrById(2847 /*达到%s可获得*/, {tier.s_Name}));
}

TierLadder::TierLadder(HostScreen& hub, Fn fight) : _hub(hub) {
    hub.root()["Image_cap"].setPicture(arenaPicture("floor_", CAP_PICTURE));
    std::vector<const TAB_NationalArena*> tiers;
    for (const TAB_NationalArena& tier : g_tabSrc<TAB_NationalArena>()) tiers.insert(tiers.begin(), &tier);
    for (const TAB_NationalArena* tier : tiers) addRow(*tier, fight);
    if (_rows.empty()) return;
    markRow(_state.getMyRank());
    walk();
}

void TierLadder::addRow(const TAB_NationalArena& tier, const Fn& fight) {
    Node& row = _hub.root()["Panel_tiers"].add(_hub.root()[{"Panel_tower_", _rows.size() % 2 + 1}].clone());
    row.setVisible(true).name = Words{"Panel_tier_", tier.id}.text;
    _rows[tier.id] = &row;
    row["Image_tower"].setPicture(arenaPicture("floor_", tier.id));
    row["Image_level_icon"].setPicture(arenaPicture("side_", tier.ShowPic));
    row["Text_tier"].setText(tier.s_Name);
    row["Image_icon_1"].setPicture(scorePicture());
    row["Text_num_1"].setText(scoreRange(tier));
    row["Button_enemy"].setPicture(arenaPicture("chair_", tier.ShowBox)).onTap([this, &tier] {
        _hub.submit(MSG_COMPETITION_RANK_REQ{.rank = tier.id}, [] { g_openDlgWithName("UIAllHeroLevel"); });
    });
    for (const char* box : {"Button_box", "Panel_box_effect"}) row[box].onTap([this, &tier] { openBox(tier); });
    row["Button_fight"].setVisible(false).onTap(fight);
    _hub.addReddot(row["Button_fight"], [] { return ActivityCache->allHerocount(); }, {.dx = -8, .dy = -8});
}

void TierLadder::draw() {
    for (const auto& [tier, row] : _rows) {
        (*row)["Text_num_2"].setText(_state.playersIn(tier));
        drawBox(*row, *g_tab<TAB_NationalArena>(tier));
    }
    drawStatus();
}

void TierLadder::drawStatus() {
    if (_rows.empty()) return;
    const bool matching = _state.hasRival() || g_manager->find("UIAllHeroFightLoading");
    (*_rows.at(_standing))["Text_Status"].setText(g_getStrById(matching ? 2854 /*匹配中*/ : 2853 /*挑战*/));
}

// --- boxes ---

bool TierLadder::canClaim(const TAB_NationalArena& tier) const {
    return tier.RankDropid && _state.score >= int64_t(tier.u_RankLv[0]) &&
           !g_isFinishByIndex(_state.scoremark, tier.id);
}

void TierLadder::drawBox(Node& row, const TAB_NationalArena& tier) const {
    const bool claiming = _claiming.count(tier.id), ready = canClaim(tier) && !claiming;
    const bool opened = g_isFinishByIndex(_state.scoremark, tier.id) && !claiming;
    row["Image_stone"].setVisible(tier.RankDropid);
    row["Button_box"]
        .setVisible(tier.RankDropid && !ready)
        .setPicture(arenaPicture(opened ? "open_" : "box_", tier.ShowBox));
    Node& glow = row["Panel_box_effect"].setVisible(ready).setDot(ready, -10, -10);
    if (!ready) return glow.clear();
    if (glow.children.empty()) loopEffect(glow, READY_BOX, Words{"box_", tier.ShowBox}.text);
}

void TierLadder::openBox(const TAB_NationalArena& tier) {
    if (_claiming.count(tier.id)) return;
    if (!canClaim(tier)) return previewBox(tier);
    const int64_t mark = int64_t(1) << within(tier.id - 1, 0, 62);
    const auto ended = _hub.bound([this, id = tier.id] {
        _claiming.erase(id);
        draw();
    });
    const auto opened = [ended](const MSG_COMPETITION_GETSCOREREWARD_RESP& answer) {
        g_award(answer.award);
        ended();
    };
    const auto undo = [ended, mark] {
        CompetitionCache->scoremark &= ~mark;
        ended();
    };
    _state.scoremark |= mark;
    _claiming.insert(tier.id);
    g_submit(MSG_COMPETITION_GETSCOREREWARD_REQ{.rank = tier.id}, opened, {.undo = undo});
    draw();
}

// --- the figure ---

// Takes the figure off its row, and moves the fight button with its marker.
void TierLadder::markRow(int64_t tier) {
    if (_standing) {
        floor().clear();
        (*_rows.at(_standing))["Panel_fight_effect"].clear();
        (*_rows.at(_standing))["Button_fight"].setVisible(false);
    }
    Node& row = *_rows.at(_standing = tier);
    row["Button_fight"].setVisible(true);
    loopEffect(row["Panel_fight_effect"], MARKER);
    drawStatus();
}

void TierLadder::walk() {
    Node& figure = stand(floor(), g_player.modelid, FIGURE_SCALE);
    ClipPlayer::of(figure)->play("move", true);
    const auto turn = [&figure](float facing) {
        return call([&figure, facing] { figure.setScale(facing * FIGURE_SCALE, FIGURE_SCALE); });
    };
    figure.run(repeat(
        sequence({moveBy({STRIDE, 0}, 1), turn(-1), moveBy({-2 * STRIDE, 0}, 2), turn(1), moveBy({STRIDE, 0}, 1)})));
}

void TierLadder::stepBack(bool isUp) {
    const int64_t before = _standing + (isUp ? -1 : 1);
    if (_jumping || !_rows.count(before)) return;
    markRow(before);
    walk();
}

void TierLadder::jump() {
    if (_jumping || _rows.empty() || _standing == _state.getMyRank()) return;
    _jumping = true;
    stand(floor(), g_player.modelid, FIGURE_SCALE);
    playEffect(floor(), JUMP, "animation", [this] { _hub.delayFunc([this] { land(); }); });
}

void TierLadder::land() {
    const auto walkOn = [this] {
        _jumping = false;
        walk();
        scrollToFigure(5);
        jump();  // the score may have changed once more
    };
    markRow(_state.getMyRank());
    playEffect(floor(), JUMP, "animation_1", [this, walkOn] { _hub.delayFunc(walkOn); });
}

void TierLadder::scrollToFigure(double seconds) {
    const int64_t rows = int64_t(_rows.size()) + 1, position = rows + 1 - _standing;  // the first row is the cap
    const double percent = position >= 7  ? percentOf(position, rows)
                           : position > 3 ? percentOf(position - 2, rows) + 5
                                          : 0;
    _hub.root()["ListView_tower"].scrollTo(percent, seconds);
}

// --- the tier panel ---

double tierBarPercent(int64_t score) {
    constexpr int64_t BOUNDS[] = {1200, 3000, 4200, 4800, 5400, 6000};  // scores at the ends of the bar's five parts
    double percent = 0;
    for (size_t i = 1; i < std::size(BOUNDS); i++)
        percent += percentOf(within(score, BOUNDS[i - 1], BOUNDS[i]) - BOUNDS[i - 1], BOUNDS[i] - BOUNDS[i - 1]) / 5;
    return percent;
}

static void drawMarker(Node& marker, int64_t first, int64_t last, int64_t ownTier) {
    const bool own = first <= ownTier && ownTier <= last;
    const int64_t tier = own ? ownTier : first;
    drawTier(marker["Image_level"], marker["Text_yours"], tier);
    for (const char* part : {"Image_level_bg", "Text_now_level", "Text_yours"}) marker[part].setVisible(own);
    marker["Image_level"].onTap([tier] { g_openTips(g_tab<TAB_NationalArena>(tier)->s_Name); });
}

void drawTierPanel(Node& hub) {
    constexpr int64_t FIRST_TIERS[] = {1, 4, 6, 7, 8, 9, 10};  // the first tier of each marker, and the end
    const int64_t tier = CompetitionCache->getMyRank();
    hub["LoadingBar_level"].setPercent(tierBarPercent(CompetitionCache->score));
    for (size_t i = 1; i < std::size(FIRST_TIERS); i++)
        drawMarker(hub[{"Panel_level_", i}], FIRST_TIERS[i - 1], FIRST_TIERS[i] - 1, tier);
    const auto heroes = g_tabSrc<TAB_NationalHero>([tier](const TAB_NationalHero& row) { return row.Rank == tier; });
    hub["Text_now"].setText(
        heroes.empty() ? "" : g_getStrById(2794 /*标准英雄：%s星 %s级*/, {heroes[0]->HeroStar, heroes[0]->HeroLv}));
    drawTier(hub["Panel_your_level"], hub["Text_your_level"], tier);
}
