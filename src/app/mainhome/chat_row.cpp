#include "app/mainhome/chat_row.h"

#include <cctype>
#include <regex>

#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/marquee.h"
#include "kit/rich_text.h"
#include "kit/share.h"
#include "platform/device/files.h"
#include "tables/guild.h"
#include "tables/hero.h"

std::string facePicture(int64_t number) { return Words{"res/icon/UIChat/chat_img_", number, ".png"}.text; }
std::string chatCode(int64_t number) { return Words{number < 10 ? "#0" : "#", number, "#"}.text; }

std::string oneLine(std::string_view words, size_t mostLetters) {
    std::string line;
    size_t letters = 0;
    for (const char byte : words) {
        const bool begins = (uint8_t(byte) & 0xC0) != 0x80;
        if (begins && ++letters > mostLetters) return line + "…";
        line += uint8_t(byte) < ' ' ? ' ' : byte;
    }
    return line;
}

namespace {
constexpr size_t LONGEST_WORDS = 200, LONGEST_NAME = 16;
constexpr const char* NAME_COLOUR = "#C(#335778)";

// Words of a player. The only tag that counts is a colour at the very beginning.
struct Spoken {
    std::string_view colour, words;

    explicit Spoken(std::string_view text) : words(text) {
        constexpr size_t TAG = std::string_view("#C(#5F4A2F)").size();
        if (text.size() < TAG || text.substr(0, 4) != "#C(#" || text[TAG - 1] != ')') return;
        if (!std::all_of(text.begin() + 4, text.begin() + TAG - 1, [](char c) { return isxdigit(uint8_t(c)); })) return;
        colour = text.substr(0, TAG);
        words = text.substr(TAG);
    }

    std::string rich() const { return std::string(colour) + plainText(oneLine(words, LONGEST_WORDS)); }
};

// The words of a share. The client that sends it may take them from a table, with colours for a dark ground.
std::string richWords(const Value& text) {
    static const std::regex colour(R"(#C\(#[0-9A-Fa-f]{6}\))");
    return plainText(std::regex_replace(oneLine(text.toText(), LONGEST_WORDS), colour, ""));
}

std::string richName(const std::string& name) { return plainText(oneLine(name, LONGEST_NAME)); }

std::string sharedThing(const ChatLine& line, int64_t configid, std::string_view name) {
    const std::string_view colour = g_tab<TAB_Color>(g_tab<TAB_Item>(configid)->Quality + 1)->s_Color;
    return g_getStrById(1032 /*%s分享了%s*/, {{NAME_COLOUR, richName(line.name)}, {"#C(#", colour, ")", name}});
}

std::optional<ChatRow> itemRow(const ChatLinePtr& line, int64_t configid, const Value& rune = {}) {
    const auto item = g_tab<TAB_Item>(configid);
    if (!item) return std::nullopt;
    return ChatRow{ChatRow::Item, line, sharedThing(*line, configid, item->s_Name), configid, rune};
}

std::optional<ChatRow> shareRow(const ChatLinePtr& line) {
    const Value record = strToTable(line->param);
    if (!record.is(Value::Kind::Record)) {
        const auto pieces = splitText(line->param, "@");
        const Value rune = pieces.size() == 2 ? strToTable(pieces[1]) : Value();
        return itemRow(line, rune["configid"].toInt(-1), rune);
    }
    const Value& data = record["data"];
    const auto row = [&](ChatRow::Kind kind, std::string text) {
        return ChatRow{kind, line, std::move(text), 0, data};
    };
    switch (record["_type"].toInt()) {
        case ShareHero:
            if (const auto hero = g_tab<TAB_Hero>(data["configid"].toInt(-1)))
                return row(ChatRow::Hero, sharedThing(*line, hero->id, hero->s_Name));
            if (data.has("context")) return row(ChatRow::GuildCall, richWords(data["context"]));
            break;
        case ShareAdventure:
            return row(ChatRow::AdventureInvitation, richWords(data["context"]));
        case ShareBattle:
            if (data["server_type"].toInt() == 2) return row(ChatRow::Battle, richWords(data["str"]));
            return row(ChatRow::Battle, g_getStrById(1295 /*%s与%s的精彩对决*/, {richName(data["def_name"].toText()),
                                                                                 richName(data["atk_name"].toText())}));
        case ShareGuild:
            return row(ChatRow::GuildInvitation, richWords(record["context"]));
        case ShareSkin:
            if (const auto skin = g_tab<TAB_Skin>(data["skinid"].toInt(-1)))
                return row(ChatRow::Skin, g_getStrById(1985 /*分享了皮肤【%s】*/, {skin->s_Name}));
            break;
        case ShareSupreme:
            return row(ChatRow::Supreme, g_getStrById(3026 /*分享了巅峰竞技战绩*/));
    }
    return std::nullopt;
}

// The first code among the words that names a face or an item decides the whole row.
std::optional<ChatRow> codeRow(const ChatLinePtr& line, std::string_view words) {
    constexpr int64_t LAST_FACE = 100;
    for (size_t at = 0; (at = words.find('#', at)) != words.npos;) {
        const size_t end = words.find_first_not_of("0123456789", ++at);
        if (end == words.npos || end == at || words[end] != '#') continue;
        const int64_t number = g_wholeNumber(words.substr(at, end - at)).value_or(0);
        at = end + 1;
        if (number > LAST_FACE) {
            if (auto row = itemRow(line, number)) return row;
        } else if (number >= 1 && (number <= FACE_COUNT || !g_getdecode(facePicture(number)).empty())) {
            return ChatRow{ChatRow::Face, line, "", number};
        }
    }
    return std::nullopt;
}

std::optional<ChatRow> textRow(const ChatLinePtr& line) {
    Spoken spoken(line->context);
    if (!g_is_ios_check)
        if (auto row = codeRow(line, spoken.words)) return row;
    const auto pieces = splitText(spoken.words, "|");
    if (line->channel != PrivateChannel && pieces.size() > 1 && !pieces[1].empty())
        if (const auto achievement = g_wholeNumber(pieces[1])) {
            spoken.words = pieces[0];
            return ChatRow{ChatRow::Achievement, line, spoken.rich(), *achievement};
        }
    return ChatRow{ChatRow::Text, line, spoken.rich()};
}

ChatRow systemRow(const ChatLinePtr& line, std::string text) {
    for (const auto& [from, to] : {std::pair{"\\n", "\n"}, std::pair{"ffffff", "474746"}})
        for (size_t at = 0; (at = text.find(from, at)) != text.npos;)
            text.replace(at, std::string_view(from).size(), to);
    return {ChatRow::System, line, "#C(#604C31)" + text};
}
}  // namespace

std::optional<ChatRow> createChatInfo(const ChatLinePtr& line) {
    if (line->channel == SystemChannel)
        return systemRow(line, line->chatconfigid ? bulletinLine(line->chatconfigid, line->context) : line->context);
    if (line->channel == EnlistChannel) return ChatRow{ChatRow::Recruitment, line, Spoken(line->context).rich()};
    if (!line->context.empty()) return textRow(line);
    return line->param.empty() ? std::nullopt : shareRow(line);
}

ChatRow createBroadcast(const std::string& content) { return systemRow(std::make_shared<ChatLine>(), content); }

ChatRow createGuildPack(const RedPack& pack) {
    const auto kind = g_tab<TAB_GuildRedEnvelope>(pack.configid);
    std::string title(kind->s_Name);
    for (const auto& sold : RechargeCache->getGuildRedPack())
        if (sold.rechargetype == kind->TypeId) title = plainText(sold.title);
    const auto line = std::make_shared<ChatLine>();
    line->create_time = pack.create_time;
    return {ChatRow::Envelope, line,
            NAME_COLOUR + g_getStrById(1114 /*【%s】发出了%s，快来抢红包…*/, {richName(pack.playername), title})};
}
