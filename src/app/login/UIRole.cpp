#include "app/login/start.h"
#include "cache/account.h"
#include "cache/phone_reports.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/main_screens.h"
#include "platform/random.h"
#include "platform/widgets/stage.h"
#include "proto/login.h"
#include "tables/device.h"
#include "tables/local_data.h"
#include "tables/text.h"

// Creates a role where the account has none.
class UIRole : public UIBase {
    int64_t selectIndex = 1;  // 1 male, 2 female
    std::string name = roleName();
    bool asked = false;
    const double opened = g_manager->stage->now();

    void onInit() override {
        _root.setTouchable(true).onTap([this] {  // ignores a last tap that was meant for the prologue's skip button
            if (g_manager->stage->now() - opened > 1) closeUI();
        });
        nodes["Button_man"].onTap([this] { selectPlayer(1); });
        nodes["Button_women"].onTap([this] { selectPlayer(2); });
        nodes["Button_change"].onTap([this] { nodes["TextField_name"].setText(name = roleName()); });
        nodes["Button_role"].onTap([this] { sureCreate(); });
        playEffect(nodes["Panel_effect_show"], 135, "animation", bound([this] {
                       loopEffect(nodes["Panel_effect_show"], 135, "animation2");
                       if (nodes["TextField_name"].text().empty()) nodes["TextField_name"].setText(name);
                   }));
        drawUI();

        on([this](const player::MSG_PLAYER_CREATE_PLAYER_RESP& answer) {
            g_player.id = answer.playerid;
            g_player.createtime = answer.createtime;
            g_player.name = nodes["TextField_name"].text();
            g_player.lv = 1;  // for the reports
            send(player::MSG_PLAYER_ENTER_SECEN_REQ{.channel = g_wholeNumber(g_sdkChannelId).value_or(0)});
            sdk_updateUserInfo("CreateRole");
            sdk_reportInfo("create");
        });
        onAny([this](const login::MSG_LOGIN_ENTER_GAME_RESP& answer) {  // after a reconnect: is there a role by now?
            asked = answer.returncode == 0;
        });
        onAny([this](const item::MSG_ITEM_BAG_RESP&) {  // the bag is the last state that an entry asks for
            openMainScreens();
            g_closeDlgWithName("UILoginMain");
            close();
        });
    }

    void selectPlayer(int64_t gender) {
        selectIndex = gender;
        drawUI();
    }

    void drawUI() override {
        const bool man = selectIndex == 1;
        nodes["Button_man"].setBright(man);
        nodes["Button_women"].setBright(!man);
        nodes["Image_man_select"].setVisible(man);
        nodes["Image_women_select"].setVisible(!man);
        nodes["Image_4"].setPicture({"res/icon/Role/role_", selectIndex, ".png"});
    }

    std::string roleName() const {
        const auto rows = g_tabSrc<TAB_RandomName>();
        const auto any = [&]() -> const TAB_RandomName& {
            return rows[size_t(randomNumber(0, int64_t(rows.size()) - 1))];
        };
        if (!rows.size()) return "";
        const TAB_RandomName &first = any(), &last = any();
        return std::string(first.s_FirstName) + std::string(selectIndex == 1 ? last.s_LastName : last.s_GirlLastName);
    }

    void sureCreate() {
        const std::string wanted = nodes["TextField_name"].text();
        if (wanted.empty()) return;
        if (!g_checkDesIsOk(wanted) || wanted.find(' ') != wanted.npos)
            return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
        if (filter_spec_chars(wanted)) return g_showTipsById(2737 /*名字中含有不能使用的字符*/);
        if (std::exchange(asked, true)) return;
        g_player.name = wanted;
        g_player.lv = 1;
        const auto [province, city] = region();
        const player::MSG_PLAYER_CREATE_PLAYER_REQ request{
            .name = wanted, .configid = selectIndex, .province = province, .city = city, .versionid = 0};
        submit(request, {.undo = [this] { asked = false; }, .alone = true});
    }

    // The region that the update server has determined, if the tables know it.
    static std::pair<int64_t, int64_t> region() {
        const auto code = [](const char* key, int64_t missing) {
            const Value given = g_versionData[key];
            const int64_t number = given.toInt(g_wholeNumber(given.toText()).value_or(0));
            return number > 0 ? number : missing;
        };
        const int64_t city = code("cityCode", 110101), wanted = code("proCode", 110000);
        const auto cities = [](int64_t province) {
            return g_tabSrc<TAB_Area>([province](const TAB_Area& row) { return row.ProvinceId == province; });
        };
        const int64_t province = cities(wanted).empty() ? 110000 : wanted;
        if (getAreaData(province, city)) return {province, city};
        const auto others = cities(province);
        return {province, others.empty() ? city : others[0]->CityId};
    }

    void closeUI() override {
        send(login::MSG_LOGIN_BACK_REQ{});
        close();
        if (!g_manager->find("UILoginMain")) g_manager->backLogin();
    }
};
SCREEN(UIRole)
