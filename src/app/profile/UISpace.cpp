#include <map>

#include "cache/FriendCache.h"
#include "cache/GuildCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/friends.h"
#include "kit/team.h"
#include "tables/competition.h"
#include "tables/device.h"
#include "tables/local_data.h"

// A profile: the player's own, or with `data`, a LookedPlayer, that of another one.
class UISpace : public UIBase {
    const bool own = !_args.has("data");
    const std::shared_ptr<LookedPlayer> other = _args["data"].to<LookedPlayer>();
    const bool isFriend = !own && FriendCache->isFriendList(other->who.id);
    RowOf<TAB_Area> area = areaOf(g_player.province, g_player.city);

    static RowOf<TAB_Area> areaOf(int64_t province, int64_t city) {
        const auto row = getAreaData(province, city);
        return row ? row : getAreaData(110000, 110101);
    }

    void onInit() override {
        const auto offer = [this](const char* widget, const char* screen, DlgManager::Layer layer, Value args = {}) {
            nodes[widget].setVisible(own).onTap([=] { g_openDlgWithName(screen, layer, args); });
        };
        offer("Panel_head_change", "UISpaceFigure", DlgManager::_border, {{"selectPage", 1}});
        offer("Button_risk_taking", "UISpaceFigure", DlgManager::_window, {{"selectPage", 3}});
        offer("Button_titles", "UISpaceFigure", DlgManager::_window, {{"selectPage", 4}});
        offer("Button_system_setup", "UISpaceSetUp", DlgManager::_window);
        offer("Button_name_change", "UISpaceRename", DlgManager::_window);
        nodes["Text_change_des"].setVisible(own);
        if (marlo()) {
            nodes["Button_question"].onTap([] { g_openDlgWithName("UISpaceBug"); });
            nodes["Button_code"].onTap([] { g_openDlgWithName("UISpaceCode"); });
        }
        nodes["Button_siliao"].setVisible(isFriend).onTap([this] { chat(); });
        nodes["Button_friend_add"].setVisible(!own && !isFriend).setText(g_getStrById(285 /*加为好友*/)).onTap([this] {
            chat();
        });

        nodes["Panel_area"].setVisible(own && FAXINGNAME != "jov" && FAXINGNAME != "jov2");
        for (const char* field : {"Panel_touchPro", "Button_pull_down_1"})
            nodes[field].onTap([this] { showProvinces(); });
        for (const char* field : {"Panel_touchRegion", "Button_pull_down_2"})
            nodes[field].onTap([this] { showCities(); });
        nodes["Image_2"].onTap([this] { closeLists(); });
        on([this](const player::MSG_PLAYER_SETCITY_RESP& answer) { area = areaOf(answer.province, answer.city); });
        drawOn<player::MSG_PLAYER_SETCITY_RESP, player::MSG_PLAYER_CHANGE_APPEARANCE_RESP,
               player::MSG_PLAYER_UPDATE_RESP>();
        drawUI();
    }

    void drawUI() override {
        Team team = own ? ownTeam() : Team(*other);
        if (own && GuildCache->myGuildData.id > 0) team.who.guild = GuildCache->myGuildData.name;
        drawTeam(nodes, team);
        nodes["Text_id"].setText(team.who.id);
        const int64_t stage =
            own ? TopCompetitionCache->currank : std::min(other->toprank, int64_t(g_tabSrc<TAB_Stage>().size()));
        if (const auto row = g_tab<TAB_Stage>(stage)) nodes["Text_my_dan"].setText(row->s_StageName);
        nodes["Text_province_show"].setText(area->s_ProvinceName);
        nodes["Text_region_show"].setText(area->s_CityName);
    }

    // --- where the player lives ---
    using Areas = std::map<int64_t, const TAB_Area*>;

    void showProvinces() {
        Areas firstCities;
        for (const TAB_Area& row : g_tabSrc<TAB_Area>()) {
            if (!row.ProvinceId) continue;
            const TAB_Area*& first = firstCities[row.ProvinceId];
            if (!first || row.CityId < first->CityId) first = &row;
        }
        showList("Panel_province_show", "ListView_province_show", firstCities, area->ProvinceId,
                 &TAB_Area::s_ProvinceName);
    }

    void showCities() {
        Areas cities;
        for (const TAB_Area& row : g_tabSrc<TAB_Area>())
            if (row.ProvinceId == area->ProvinceId) cities[row.CityId] = &row;
        showList("Panel_region_show", "ListView_region_show", cities, area->CityId, &TAB_Area::s_CityName);
    }

    void showList(const char* panel, const char* list, const Areas& areas, int64_t shown,
                  std::string_view TAB_Area::*name) {
        nodes["Image_2"].setVisible(true);
        nodes[panel].setVisible(true);
        using Entry = std::pair<int64_t, const TAB_Area*>;
        nodes[list].fill(std::vector<Entry>(areas.begin(), areas.end()), [=, this](Node& cell, const Entry& entry) {
            cell["Text_region_name"].setText(entry.second->*name);
            cell["Image_region_select"].setVisible(entry.first == shown);
            cell.onTap([=, this] {
                closeLists();
                if (entry.first != shown)
                    send(player::MSG_PLAYER_SETCITY_REQ{.province = entry.second->ProvinceId,
                                                        .city = entry.second->CityId});
            });
        });
    }

    void closeLists() {
        for (const char* widget : {"Image_2", "Panel_province_show", "Panel_region_show"})
            nodes[widget].setVisible(false);
    }

    void chat() {
        if (!isFriend) {
            if (withinLevelGap(other->who)) applyAsFriend(other->who);
        } else if (openPrivateChat(other->who)) {
            g_closeDlgWithName("UIChatAdd");
            close();
        }
    }
};
SCREEN(UISpace)
