#include "app/guild/guild_widgets.h"
#include "app/guild/war.h"
#include "kit/dates.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"

using namespace factionwar;

// The attacks of the current war as lines of text: all attacks, or those by the player and on him.
class UIGuildWarLog : public UIBase {
    enum : int64_t { AllRecords = 1, OwnRecords };
    std::optional<std::vector<Record>> recordlist;  // newest first
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }, [this](int64_t) { return recordlist.has_value(); }};

    void onInit() override {
        nodes["Button_sure"].onTap([this] { closeUI(); });
        on([this](const MSG_FACTIONWAR_RECORD_RESP& answer) {
            recordlist = answer.recordlist;
            std::stable_sort(recordlist->begin(), recordlist->end(), g_sort_table_max(&Record::createtime));
            tabs.select(AllRecords);
        });
        submit(MSG_FACTIONWAR_RECORD_REQ{});
    }

    void drawPage(int64_t page) {
        std::vector<Record> shown;
        for (const Record& record : *recordlist)
            if (page == AllRecords || record.ackid == g_player.id || record.defid == g_player.id)
                shown.push_back(record);
        const std::string prefix = page == AllRecords ? g_getStrById(1244 /*我方*/) : "";
        nodes["ListView_journal"].fill(std::move(shown), [prefix](Node& row, const Record& record) {
            row["Text_time"].setText(momentText(record.createtime));
            setRich(row["Text_content"], "#C(#FFFFFF)" + wordsOf(record, prefix));
        });
        nodes["ListView_journal"].scrollTo(0);
    }

    static std::string wordsOf(const Record& record, const std::string& prefix) {
        const std::string attacker = plainText(record.ackname), holder = plainText(record.name);
        const std::string guild = plainText(record.factionname);
        const bool onFort = record.ftype == 1, won = record.result == 1;
        const size_t stars = size_t(within(record.star, 1, FORT_STARS) - 1);
        constexpr TextId TAKEN[] = {1235 /*%s%s攻破了%s的据点，夺得1星…*/, 1236 /*%s%s攻破了%s的据点，夺得2星…*/,
                                    1237 /*%s%s攻破了%s的据点，夺得3星…*/},
                         LOST[] = {1238 /*敌方%s攻破了%s的据点，夺走…*/, 1239 /*敌方%s攻破了%s的据点，夺走…*/,
                                   1240 /*敌方%s攻破了%s的据点，夺走…*/};  // the texts by stars
        if (record.rival == myGuild().id) {
            if (!onFort && won)
                return g_getStrById(1231 /*%s%s扫清了%s的废墟，公会加…*/, {prefix, attacker, holder, record.addlevel});
            if (!onFort) return g_getStrById(1232 /*%s%s进攻%s的废墟，无功而返*/, {prefix, attacker, holder});
            if (!won)
                return g_getStrById(1242 /*%s%s未能攻破%s的据点，获得…*/, {prefix, attacker, holder, record.record});
            return g_getStrById(TAKEN[stars], {prefix, attacker, holder, record.record, guild, record.curstar});
        }
        if (!onFort && won)
            return g_getStrById(1233 /*敌方%s扫清了%s的废墟，敌方…*/, {attacker, holder, record.addlevel});
        if (!onFort) return g_getStrById(1234 /*敌方%s进攻%s的废墟，无功而…*/, {attacker, holder});
        if (!won) return g_getStrById(1243 /*敌方%s未能攻破%s的据点，获…*/, {attacker, holder, record.record});
        return g_getStrById(LOST[stars], {attacker, holder, record.record, guild, record.curstar});
    }
};
SCREEN(UIGuildWarLog)
KIND(UIGuildWarLog, OfGuild)
