#include "app/mainhome/chat_row.h"
#include "cache/GuildCache.h"
#include "cache/player.h"
#include "cache/player_card.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/dates.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/players.h"
#include "kit/popups.h"
#include "kit/replay.h"
#include "kit/rich_text.h"
#include "proto/faction.h"
#include "tables/device.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/source.h"

static void openHero(const Value& shared) {
    auto items = listFromValue<item::Item>(shared["item"]["rune"]);
    for (const item::Item& treasure : listFromValue<item::Item>(shared["item"]["trues"])) items.push_back(treasure);
    openHeroSheet(std::make_shared<hero::Hero>(fromValue<hero::Hero>(shared)), DlgManager::_border,
                  {std::make_shared<std::vector<item::Item>>(std::move(items)),
                   std::make_shared<std::vector<totem::Totem>>(listFromValue<totem::Totem>(shared["totem"])),
                   shared["item"]["facSkillLv"].toInt()});
}

static void leaveFor(const char* screen) {
    g_manager->leave(Leave::ForPlace, screen);
    g_openDlgWithName(screen, DlgManager::_ui);
}

static void joinGuild(int64_t factionid) {
    const int64_t own = GuildCache->myGuildData.id;
    if (!factionid) return;
    if (own) return g_showTipsById(own == factionid ? 1369 /*你已经在这个公会了*/ : 1370 /*你已经有公会了*/);
    if (g_server_time - globalValue(GUILD_REJOIN_SECONDS) < g_player.exit_faction_time)
        return g_showTipsById(942 /*退出公会不久，还不能申请…*/);
    g_submit(faction::MSG_FACTION_REQUEST_REQ{.factionid = factionid},
             [factionid](const faction::MSG_FACTION_REQUEST_RESP& answer) {
                 GuildCache->addRequestId(factionid);
                 if (!answer.faction) g_showTipsById(917 /*已申请*/);  // else he is a member now
             });
}

// The server has no request for joining an adventure.
static void gotoAdventure() {
    constexpr int64_t INVITATIONS = 33;
    const auto feature = g_tab<TAB_OpenFunction>(INVITATIONS);
    if (g_player.lv < feature->GradeNum) return g_showTipsById(1621 /*%s级开启*/, {feature->GradeNum});
    const bool fighting = g_manager->findMoreAny("UILine") || g_manager->find("UIFight");
    g_showTipsById(fighting ? 1210 /*战斗中不能前往*/ : 161 /*暂未开放*/);
}

static void openShare(const ChatRow& row) {
    const Value& data = row.share;
    switch (row.kind) {
        case ChatRow::Achievement:
            return openAchievement(*row.line, row.number);
        case ChatRow::Item:
            return openSharedItem(row.number,
                                  data ? std::make_shared<item::Item>(fromValue<item::Item>(data)) : nullptr);
        case ChatRow::Hero:
            return openHero(data);
        case ChatRow::GuildCall:
            return GuildCache->myGuildData.id ? leaveFor("UIGuildCopies") : g_showTipsById(435 /*请先加入公会*/);
        case ChatRow::Battle: {
            const Value& id = data["battleid"];
            return watchBattle({id.is(Value::Kind::Text) ? g_wholeNumber(id.toText()).value_or(0) : id.toInt(),
                                instanceName(data["instance"].toInt(g_player.instance))});
        }
        case ChatRow::Skin:
            return openSkin(data["skinid"].toInt());
        case ChatRow::Supreme:
            return openSeasons(data);
        case ChatRow::Recruitment:
            return joinGuild(row.line->factionid);
        case ChatRow::GuildInvitation:
            return GuildCache->myGuildData.id > 0 ? g_showTipsById(2190 /*你已经有公会了*/) : leaveFor("UIGuildCreate");
        case ChatRow::AdventureInvitation:
            return gotoAdventure();
        case ChatRow::Envelope:
            openRedPackets();  // above the chat, and so above all that lies under it
            return g_closeDlgWithName("UIChat");
        default:
            return;
    }
}

static bool isShare(ChatRow::Kind kind) { return kind >= ChatRow::Item && kind <= ChatRow::Supreme; }

static bool isInvitation(ChatRow::Kind kind) {
    return kind >= ChatRow::Recruitment && kind <= ChatRow::AdventureInvitation;
}

static std::string speakerName(const ChatRow& row, bool own) {
    const ChatLine& line = *row.line;
    const std::string name = oneLine(line.name, 16);
    if (isInvitation(row.kind)) return name;
    if (line.channel == ServersChannel) return Words{name, "【", oneLine(line.servername, 12), "】"}.text;
    if (line.channel != ProvinceChannel) return name;
    const std::string_view city = getAreaData(line.province, line.city)->s_CityName;
    return own && !isShare(row.kind) ? Words{city, "   ", name}.text : Words{name, "(", city, ")"}.text;
}

static void drawSpeaker(Node& view, const ChatRow& row, bool own) {
    const ChatLine& line = *row.line;
    const bool portrait = isShare(row.kind) || isInvitation(row.kind);
    const int64_t head = portrait && g_tab<TAB_RoleHead>(line.configid) ? line.configid : line.headid;
    Node& image = view["Image_head"];
    if (head) g_setPlayerIcon(image, head, line.headframe, line.lv);
    image.onTap([line = row.line] {
        lookAt(readPlayer(static_cast<const chat::ChatInfo&>(*line)),
               line->channel == ServersChannel ? Among::OtherServers : Among::Server);
    });
    view["Text_chat_info_name"].setText(speakerName(row, own));
    view["Text_chat_info_time"].setText({"[", momentText(line.create_time), "]"});
    view["Image_vip"].setVisible(line.viplv > 0);
    view["BitmapFontLabel_vip"].setText({"V", within(line.viplv, 0, 99)});
    view["Image_sex"]
        .setVisible(line.gender == 1 || line.gender == 2)
        .setPicture(line.gender == 2 ? "ui_chat_26.png" : "ui_chat_25.png");
}

static void drawShare(Node& view, const ChatRow& row) {
    const int64_t thing = row.kind == ChatRow::Hero ? row.share["configid"].toInt() : row.number;
    Node& look = view["Text_look"];
    if (const auto item = g_tab<TAB_Item>(thing); item && thing) {
        showIcon(view["Panel_icon"], itemIcon(thing));
        look.setColor(g_getColor(item->Quality + 1));
        return;
    }
    view["Image_kind"].setPicture(row.kind == ChatRow::Battle      ? "look/sign-battle"
                                  : row.kind == ChatRow::Skin      ? "look/sign-skin"
                                  : row.kind == ChatRow::GuildCall ? "look/sign-guild"
                                                                   : "look/item-cup");
}

static const char* partOf(const ChatRow& row, bool own) {
    if (row.kind == ChatRow::System) return "Panel_system_info";
    if (row.kind == ChatRow::Envelope) return "Panel_guild_pack";
    if (isShare(row.kind)) return own ? "Panel_share_info_self" : "Panel_share_info";
    return own ? "Panel_chat_info_self" : "Panel_chat_info";
}

void drawChatRow(Node& cell, const ChatRow& row) {
    if (!cell.children.empty() && cell.children[0]->companion == row.line) return;  // rows never change
    const bool own = isMe(readPlayer(static_cast<const chat::ChatInfo&>(*row.line)));
    Node& view = cell.show(widgetFrom("res/ccs/ChatRow.csb", partOf(row, own)));
    view.companion = row.line;
    setRich(view["Text_chat_info_content"], row.text);
    const Fn open = [row] { openShare(row); };
    if (row.kind == ChatRow::System) return;
    if (row.kind == ChatRow::Envelope) return void(view["Text_goto_red_pack"].onTap(open));

    drawSpeaker(view, row, own);
    Node& bubble = view["Image_bg"];
    if (isShare(row.kind)) drawShare(view, row);
    if (isShare(row.kind) || row.kind == ChatRow::GuildInvitation || row.kind == ChatRow::Achievement)
        bubble.onTap(open);
    if (row.kind == ChatRow::Achievement) view.onTap(open);
    if (row.kind == ChatRow::Face) {
        bubble.setVisible(false);
        view["Image_face"].setVisible(true).setPicture(facePicture(row.number));
    }
    if (row.kind == ChatRow::Recruitment || row.kind == ChatRow::AdventureInvitation)
        view["Button_apply"]
            .setVisible(true)
            .setText(row.kind == ChatRow::Recruitment ? "申请入会" : "加入")
            .onTap(open);
}
