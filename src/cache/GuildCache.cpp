#include "cache/GuildCache.h"

#include <algorithm>

#include "cache/guild_skills.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "tables/global_value.h"
#include "tables/guild.h"

using namespace faction;

Module<GuildState> GuildCache;
static const TownDot townDot("Button_guild", [] { return GuildCache->reddotMainHome(); });
bool g_outGuild = false;

// The record of a list whose `key` is `id`, or null.
template <class Records, class Key>
static auto* findBy(Records& records, Key key, int64_t id) {
    const auto found = std::find_if(records.begin(), records.end(), [&](const auto& one) { return one.*key == id; });
    return found == records.end() ? nullptr : &*found;
}

template <class Record>
static void removeBy(std::optional<std::vector<Record>>& records, int64_t Record::*key, int64_t id) {
    if (!records) return;
    const auto named = [&](const Record& one) { return one.*key == id; };
    records->erase(std::remove_if(records->begin(), records->end(), named), records->end());
}

GuildState::GuildState() {
    followGuild();
    followMembers();
    followCopy();
    followSkills();
    followEnvelopes();
    followWar();
    followWarChanges();
}

void GuildState::forgetGuild() {
    myGuildData = {};
    myGuildData.curLevel = 0;
    redPacks.clear();
}

// --- the guild ---
// Once the player has joined a guild, its hall takes the place of the screens where he has found it. They stay until it
// is open, because there may be nothing below them.
static void enterHall() {
    const char* const finders[] = {"UIGuildHome", "UIGuildList", "UIGuildCreate"};
    const auto isOpen = [](const char* finder) { return g_manager->find(finder); };
    if (!g_player.factionid || std::none_of(std::begin(finders), std::end(finders), isOpen)) return;
    if (!g_openDlgWithName("UIGuildHall", DlgManager::_view).isOpen()) return;  // _view lies below battles
    for (const char* finder : finders) g_closeDlgWithName(finder);
}

void GuildState::followGuild() {
    on([this](const MSG_FACTION_INFO_RESP& answer) {
        updateMyData(answer.faction);
        enterHall();
    });
    on([this](const MSG_FACTION_UPATE_BASE_RESP& push) { updateMyData(push.faction); });
    on([this](const MSG_FACTION_LIST_RESP& answer) { initData(answer); });
    onAny([](const MSG_FACTION_DONATEBOX_RESP&) { send(MSG_FACTION_LIST_REQ{}); });  // the list has the opened boxes
    on([this](const MSG_FACTION_LOG_RESP& answer) { myGuildData.log = answer.log; });
    on([this](const MSG_FACTION_GETTASK_RESP& answer) { activeData = answer; });
    on([this](const MSG_FACTION_DESTORY_RESP&) {
        forgetGuild();
        g_showTipsById(918 /*公会已解散*/);
    });
    on([this](const MSG_FACTION_EXIT_RESP&) {
        forgetGuild();
        g_openDlgWithName("UIGuildCreate", DlgManager::_ui);
    });
}

void GuildState::initData(const MSG_FACTION_LIST_RESP& answer) {
    myGuildData.curLevel = answer.levelid;
    myGuildData.boxreward = answer.boxreward;
    myGuildData.exitcount = answer.exitcount;
    guildList = answer.faction;
    std::stable_sort(guildList.begin(), guildList.end(), g_sort_table_max(&Faction::lv));
    myRequestId = answer.requested;
}

void GuildState::updateMyData(const Faction& record) {
    static_cast<Faction&>(myGuildData) = record;
    myGuildData.buyLevel = record.buy_level;
}

bool GuildState::hasApplied(int64_t guild) const { return std::count(myRequestId.begin(), myRequestId.end(), guild); }

void GuildState::addRequestId(int64_t guild) {
    if (!hasApplied(guild)) myRequestId.push_back(guild);
}

bool GuildState::haveBuildCount() const { return g_player.buildcount > 0; }

std::vector<Goal> GuildState::donationBoxes() const {
    std::vector<Goal> boxes;
    for (const TAB_GuildContribute& row : g_tabSrc<TAB_GuildContribute>()) {
        const bool opened = g_isFinishByIndex(myGuildData.boxreward.value_or(0), row.id);
        boxes.push_back({row.id, "", myGuildData.donate, row.TotalExp, opened && myGuildData.donate >= row.TotalExp});
    }
    return boxes;
}

bool GuildState::isWeekdayOfWar() {
    const int weekday = g_FormatUnixTime2Date(g_server_time).weekday;
    return weekday == 1 || weekday == 3 || weekday == 5;
}

bool GuildState::isWarDay() const { return myGuildData.lv >= globalValue(GUILD_WAR_LEVEL) && isWeekdayOfWar(); }

// --- members and applications ---
void GuildState::followMembers() {
    on([this](const MSG_FACTION_MEMBER_RESP& answer) { myGuildData.member = answer.member; });
    on([this](const MSG_FACTION_CREATE_MEMBER_RESP& push) {
        if (!myGuildData.member) myGuildData.member.emplace();
        if (!getMemberPos(push.member.playerid)) myGuildData.member->push_back(push.member);
    });
    on([this](const MSG_FACTION_UPDATE_MEMBER_RESP& push) {
        if (!myGuildData.member) return;
        if (Member* known = findBy(*myGuildData.member, &Member::playerid, push.member.playerid)) *known = push.member;
    });
    on([this](const MSG_FACTION_DELETE_MEMBER_RESP& push) {
        removeBy(myGuildData.member, &Member::playerid, push.memberid);
    });
    on([this](const MSG_FACTION_REQUEST_LIST_RESP& answer) { myGuildData.request = answer.request; });
    on([this](const MSG_FACTION_CREATE_REQUEST_RESP& push) {
        if (myGuildData.request && !findBy(requests(), &Request::id, push.request.id))
            myGuildData.request->push_back(push.request);
    });
    on([this](const MSG_FACTION_DELETE_REQUEST_RESP& push) {
        for (const int64_t id : push.requestid) removeBy(myGuildData.request, &Request::id, id);
    });
}

const std::vector<Member>& GuildState::members() const {
    return orEmpty(myGuildData.member ? &*myGuildData.member : nullptr);
}

const std::vector<Request>& GuildState::requests() const {
    return orEmpty(myGuildData.request ? &*myGuildData.request : nullptr);
}

std::optional<int64_t> GuildState::getMemberPos(int64_t playerid) const {
    const Member* const member = findBy(members(), &Member::playerid, playerid);
    return member ? std::optional(member->authority) : std::nullopt;
}

int64_t GuildState::getMemberAuthorityNum(int64_t post) const {
    return std::count_if(members().begin(), members().end(), [&](const Member& one) { return one.authority == post; });
}

// --- the copy ---
void GuildState::followCopy() {
    on([this](const MSG_FACTION_LEVEL_LIST_RESP& answer) {
        myGuildData.GuildCopy = answer.level;
        myGuildData.count = answer.count;
        myGuildData.buycount = answer.buycount;
        myGuildData.addcount = answer.addcount;
        myGuildData.endtime = answer.endtime;
        for (const Level& stage : answer.level) levelLog[stage.levelid] = stage;
    });
    on([this](const MSG_FACTION_LEVEL_UPDATE_RESP& push) {
        myGuildData.killed = myGuildData.curLevel && myGuildData.curLevel < push.levelid;
        myGuildData.curLevel = push.levelid;
        levelLog[push.curlevel.levelid] = push.curlevel;
    });
    on([this](const MSG_FACTION_BUY_LEVEL_RESP& answer) {
        myGuildData.count = answer.count;
        myGuildData.buycount = answer.buycount;
    });
    on([this](const MSG_FACTION_LEVEL_BUY_RESP& answer) {
        myGuildData.addcount = answer.addcount;
        myGuildData.endtime = answer.endtime;
    });
    on([this](const MSG_FACTION_LEVELAUTO_RESP&) { myGuildData.count = std::max<int64_t>(myGuildData.count - 1, 0); });
    on([this](const MSG_FACTION_LEVELPRAISE_RESP& answer) {
        Level* const stage = findBy(myGuildData.GuildCopy, &Level::levelid, myGuildData.curLevel);
        if (LevelLog* entry = stage ? findBy(stage->loglist, &LevelLog::playerid, answer.roleid) : nullptr) {
            entry->praise++;
            entry->praised = 1;
        }
    });
}

const Level* GuildState::getGuildCopyInfoByIndex(int64_t index) const {
    const std::vector<Level>& stages = myGuildData.GuildCopy;
    return index >= 1 && index <= int64_t(stages.size()) ? &stages[size_t(index - 1)] : nullptr;
}

// --- skills ---
void GuildState::followSkills() {
    on([this](const player::MSG_PLAYER_TRICKINFO_RESP& answer) { initGuildSkill(answer.tricklist); });
    on([this](const player::MSG_PLAYER_TRICK_RESP& answer) {
        std::vector<player::Trick>* const tree = skillsOf(answer.skilltype, answer.profession);
        if (player::Trick* slot = tree ? findBy(*tree, &player::Trick::pos, answer.pos) : nullptr) slot->lv = answer.lv;
    });
    on([this](const player::MSG_PLAYER_TRICKRESET_RESP& answer) {
        std::vector<player::Trick>* const tree = skillsOf(answer.skilltype, answer.profession);
        if (!tree) return;
        for (player::Trick& slot : *tree) slot.lv = 0;
        if (auto& routine = *skillsOf(RoutineSkills, answer.profession); !routine.empty()) routine[0].resetcount++;
    });
}

void GuildState::initGuildSkill(const std::vector<player::Trick>& all) {
    myGuildData.skill.emplace();
    myGuildData.pveSkill.clear();
    for (const player::Trick& slot : all)
        if (slot.skilltype == RoutineSkills || slot.skilltype == CombatSkills)
            skillsOf(slot.skilltype, slot.profession)->push_back(slot);
}

std::vector<player::Trick> GuildState::routineSkills(int64_t heroType) const {
    const auto& trees = myGuildData.skill;
    return trees && trees->count(heroType) ? trees->at(heroType) : std::vector<player::Trick>();
}

std::vector<player::Trick>* GuildState::skillsOf(int64_t skilltype, int64_t profession) {
    if (!myGuildData.skill) return nullptr;
    return &(skilltype == RoutineSkills ? *myGuildData.skill : myGuildData.pveSkill)[profession];
}

// --- red envelopes ---
bool RedPack::canGrab() const { return g_server_time < endTime && !isrob && sharesLeft() > 0; }

void GuildState::followEnvelopes() {
    on([this](const MSG_FACTION_REDENVELOPE_LIST_RESP& answer) {
        redPacks.clear();
        for (const Envelope& envelope : answer.envelope) updateRedPackData(envelope);
    });
    on([this](const MSG_FACTION_REDENVELOPE_RESP& push) { updateRedPackData(push.envelope); });
}

void GuildState::updateRedPackData(const Envelope& envelope) {
    const auto kind = g_tab<TAB_GuildRedEnvelope>(envelope.configid);
    if (!kind) return;
    RedPack pack{envelope, kind->Issued, envelope.create_time + kind->CountDown};
    pack.isrob = findBy(envelope.member, &Grab::id, g_player.id);
    pack.robSort = !pack.sharesLeft() ? RedPack::Empty : pack.isrob ? RedPack::Grabbed : RedPack::Open;
    if (RedPack* known = findBy(redPacks, &RedPack::id, pack.id))
        *known = pack;
    else if (pack.endTime > g_server_time)
        redPacks.push_back(pack);
}

const RedPack* GuildState::redPack(int64_t id) const { return findBy(redPacks, &RedPack::id, id); }

int64_t GuildState::countOpenRedPacks() const {
    return std::count_if(redPacks.begin(), redPacks.end(), [](const RedPack& pack) { return pack.canGrab(); });
}

// --- the war ---
void GuildState::followWar() {
    on([this](const factionwar::MSG_FACTIONWAR_OPEN_RESP& answer) { warOpenReader = answer; });
    on([this](const factionwar::MSG_FACTIONWAR_BOX_RESP& answer) { warBoxReader = answer; });
    on([this](const factionwar::MSG_FACTIONWAR_ACHIEVEMENT_RESP& answer) { warAchiveReader = answer; });
    on([this](const MSG_FACTION_BATTLE_START_RESP& push) { myGuildData.enemyid = push.enemyid; });
    on([this](const MSG_FACTION_UPDATE_LINEUP_RESP& push) { updateLineUp(push.lineup); });
    on([this](const MSG_FACTION_LOOK_RESP& answer) { myCraftPositionInfo = answer.position; });
    on([this](const MSG_FACTION_LOOK_ENEMY_RESP& answer) { initOtherCraftInfo(answer); });
    on([this](const MSG_FACTION_WORLD_RANK_RESP& answer) { WorldRanks = answer.rank; });
    on([this](const MSG_FACTION_RANK_RESP& answer) { ScoreRanks = answer.rank; });
}

void GuildState::followWarChanges() {
    using namespace factionwar;
    on([this](const MSG_FACTIONWAR_UPDATE_RESP& push) {
        if (!warOpenReader) return;
        MSG_FACTIONWAR_OPEN_RESP& war = *warOpenReader;
        war.mstar = push.mstar;
        war.tstar = push.tstar;
        war.bufflevel = push.bufflevel;
        for (std::vector<Fort>* side : {&war.targer, &war.mine})
            for (Fort& fort : *side)
                if (fort.id == push.info.id) fort = push.info;
    });
    on([this](const MSG_FACTIONWAR_CHANGELL_RESP& answer) {
        send(MSG_FACTIONWAR_ACHIEVEMENT_REQ{});  // a victory counts for achievements
        if (warOpenReader) warOpenReader->fightcount = answer.fightcount;
    });
    on([this](const MSG_FACTIONWAR_GETBOX_RESP& answer) {
        if (Box* box = warBoxReader ? findBy(warBoxReader->boxlist, &Box::pos, answer.boxinfo.pos) : nullptr)
            *box = answer.boxinfo;
    });
    on([this](const MSG_FACTIONWAR_GETACHIEVEMENT_RESP& answer) {
        if (!warAchiveReader) return;
        std::vector<Achieve>& steps = warAchiveReader->achievelist;
        const auto claimed = [&](const Achieve& one) {
            return one.atype == answer.atype && one.rewardid == answer.rewardid;
        };
        steps.erase(std::remove_if(steps.begin(), steps.end(), claimed), steps.end());
    });
}
