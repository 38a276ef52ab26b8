#include "cache/ArenaCache.h"
#include "cache/RankCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/rank_list.h"
#include "proto/worldrank.h"

namespace {
constexpr int64_t ARENA_RANK = 0;  // has no rank type: its list comes with the arena

// One leaderboard with its three best. Opened with its rank type, or with none for the screen's usual one; UIFightRank
// also with {worldrank}, a shared vector of worldrank::Player, which it shows in place of this server's list.
class RankPopup : public UIBase {
public:
    explicit RankPopup(int64_t usual) : _rankType(usual == ARENA_RANK ? usual : _args.toInt(usual)) {}

private:
    const int64_t _rankType;
    const Value _servers = _args["worldrank"];
    RankList _ranks{nodes};

    void onInit() override {
        if (Node* title = nodes.role("purgatory"); title && _rankType == PurgatoryRank) {
            title->setVisible(true);
            nodes["Image_title"].setVisible(false);
        }
        _ranks.unrankedValue = ownValue();
        if (Node* box = nodes.role("box"); box && hasBoxes(_rankType) && !_servers) offerBoxes(*box);
        if (_servers) return drawWordhuman();
        if (_rankType == ARENA_RANK) return drawArena();
        _ranks.drawWaiting();
        const auto draw = [this](const ranking::MSG_RANKING_INFO_RESP& answer) {
            _ranks.draw(
                ranked(answer.ranker, _rankType == PowerRank ? &ranking::Ranker::power : &ranking::Ranker::param));
        };
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = _rankType}, draw);
    }

    int64_t ownValue() const {  // shown if the player is below the end of the list
        if (_rankType == PowerRank) return g_player.fightpower;
        if (_rankType == StageRank) return g_player.levelid;
        return _rankType == TowerRank ? g_player.tower_process : 0;
    }

    void drawArena() {
        const std::vector<Ranked>& rows = ArenaCache->ArenaRankList;
        const Ranked own = ArenaCache->ownRow();
        const bool behindList = !rows.empty() && own.place > int64_t(rows.size());
        _ranks.draw(rows, behindList ? &own : nullptr);
    }

    void drawWordhuman() {
        _ranks.look = [](const Ranked& row) {
            if (row.who.instance) lookAt(row.who, Among::OtherServers);
        };
        _ranks.draw(ranked(*_servers.to<std::vector<worldrank::Player>>(), &worldrank::Player::power));
        nodes["Image_no_list"].setVisible(false);
    }

    void offerBoxes(Node& box) {
        box.setVisible(true).onTap([this] { g_openDlgWithName("UIRankReward", DlgManager::_window, _rankType); });
        addReddot(box, [this] { return RankCache->reddotBoxType(_rankType); }, {.dx = -5, .dy = -5});
    }
};
}  // namespace
SCREEN_AS(RankPopup, "UIArenaRank", ARENA_RANK)
SCREEN_AS(RankPopup, "UIFightRank", PowerRank)
SCREEN_AS(RankPopup, "UILevelRank", StageRank)
SCREEN_AS(RankPopup, "UITowerRank", TowerRank)
