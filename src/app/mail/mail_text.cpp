#include "app/mail/mail_text.h"

#include "frame/frame.h"
#include "kit/dates.h"
#include "tables/global_value.h"
#include "tables/mail.h"

std::string mailContent(std::string_view pattern, const std::string& context) {
    const bool translated = context.find("cn") != std::string::npos || context.find("en") != std::string::npos;
    const std::string text = translated ? g_str_i188n(context) : context;
    const auto values = splitText(text, "="), pieces = splitText(pattern, "%s");
    std::string out;
    for (size_t i = 0; i < values.size(); i++) out.append(i < pieces.size() ? pieces[i] : "").append(values[i]);
    if (pieces.size() > 1 && values.size() < pieces.size()) out += pieces[values.size()];
    return out;
}

MailText mailText(const mail::Mail& mail) {
    const auto pattern = g_tab<TAB_Mail>(mail.configid);
    if (!pattern && mail.configid > 0) report({"mail template ", mail.configid, " has no row in TAB_Mail"});
    if (!pattern) return {g_str_i188n(mail.title), g_str_i188n(mail.from), g_str_i188n(mail.context)};
    return {fillSlots(pattern->s_Title, {g_str_i188n(mail.title)}), std::string(pattern->s_From),
            mailContent(pattern->s_Content, mail.context)};
}

MailAge formatMailDay(int64_t created, int64_t now) {
    const int64_t days = daysBetween(created, now), keep = globalValue(MAIL_DAYS);
    if (days == 0) return {g_getStrById(842 /*今天*/), false};
    if (days >= keep - 3)
        return {
            days < keep ? Words({keep - days, g_getStrById(843 /*天后过期*/)}).text : g_getStrById(844 /*即将过期*/),
            true};
    if (days <= 3) return {Words({days, g_getStrById(845 /*天前*/)}).text, false};
    return {dayText(created), false};
}
