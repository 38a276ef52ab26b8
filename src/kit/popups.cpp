#include "kit/popups.h"

void g_openRule(int64_t ruleId, DlgManager::Layer layer) { g_openDlgWithName("UIRule", layer, Value::list({ruleId})); }
void g_openRule(int64_t ruleId, const std::vector<int64_t>& percents, DlgManager::Layer layer) {
    const Value values = Value::list(std::vector<Value>(percents.begin(), percents.end()));
    g_openDlgWithName("UIRule", layer, Value::list({ruleId, Value(), values}));
}
void g_openRuleText(const std::string& paragraphs, DlgManager::Layer layer) {
    g_openDlgWithName("UIRule", layer, Value::list({Value(), paragraphs}));
}
void g_openGetAway(int64_t itemId, int64_t star, DlgManager::Layer layer) {
    g_openDlgWithName("UIGetAway", layer, Value::list({itemId, star ? Value{{"star", star}} : Value()}));
}
void g_openRewardBox(const std::vector<item::Award>& awards, const std::string& text, DlgManager::Layer layer) {
    const Value rewards = std::make_shared<std::vector<item::Award>>(awards);
    g_openDlgWithName("UIRewardBox", layer, Value::list({rewards, text.empty() ? Value() : Value(text)}));
}
void g_openAddBuy(const AddBuy& offer, DlgManager::Layer layer) {
    g_openDlgWithName("UIAddBuy", layer,
                      {{"needMoney", offer.needMoney},
                       {"funcDes", offer.funcDes},
                       {"buyMaxNum", offer.buyMaxNum},
                       {"buyNum", offer.buyNum},
                       {"call", offer.call ? Value(offer.call) : Value()}});
}
