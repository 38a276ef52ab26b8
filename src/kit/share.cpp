#include "kit/share.h"

#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "proto/chat.h"

void shareToChat(ShareKind kind, const Value& data, const Node* at) {
    Value args{{"data", data}, {"_type", int64_t(kind)}};
    if (at) args = args.with("pos", {{"x", double(at->centre().x)}, {"y", double(at->centre().y)}});
    g_openDlgWithName("UIVideoShareTips", DlgManager::_tips, args);
}

void g_shareMsg(const Value& data, int64_t kind, int64_t channel, int64_t playerid) {
    const Value record = kind == ShareGuild ? Value{{"_type", kind}, {"context", data["context"]}}
                                            : Value{{"_type", kind}, {"data", data}};
    send(chat::MSG_CHAT_CHANNEL_REQ{.channel = channel, .playerid = playerid, .param = tableToStr(record)});
}

Value heroShare(const hero::Hero& hero, const std::vector<totem::Totem>& totems, int64_t facSkillLv) {
    const auto worn = [](const std::vector<int64_t>& holes) {
        std::vector<item::Item> items;
        for (const int64_t id : holes)
            if (const ItemPtr item = ItemCache->getItemInfo(id)) items.push_back(*item);
        return toValue(items);
    };
    return toValue(hero)
        .with("item", {{"trues", worn(hero.treasure_hole)}, {"rune", worn(hero.rune_hole)}, {"facSkillLv", facSkillLv}})
        .with("totem", toValue(totems));
}

Value battleShare(const std::string& atk_name, const std::string& def_name, int64_t battleid, int64_t instance) {
    return {{"atk_name", atk_name},
            {"def_name", def_name},
            {"battleid", battleid},
            {"instance", instance},
            {"server_type", 1}};
}
