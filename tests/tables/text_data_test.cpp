#include "client.h"
#include "tables/common.h"

// Screens split these texts after a fixed number of bytes: a label before its pattern, a season before its tier.
TEST(TextData, TextsInTwoPartsKeepTheirSizes) {
    Client client;
    const std::string_view suit = g_tab<TAB_Describe>(2478 /*已激活:%s星 %s套装 · %s件*/)->s_Describe_cn;
    EXPECT_EQ(suit.substr(0, 10), "已激活:");
    EXPECT_EQ(suit.substr(suit.size() - 23), "%s星 %s套装 · %s件");
    EXPECT_EQ(g_tab<TAB_Describe>(3022 /*S%s赛季 %s*/)->s_Describe_cn.substr(0, 9), "S%s赛季");
}
