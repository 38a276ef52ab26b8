#pragma once
#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "client.h"

// A rule of an activity, for tests that answer in place of the server.
inline Rule step(int64_t index, int64_t type, std::vector<int64_t> condition, int64_t progress, int64_t status = 0) {
    return {.rewardstatus = status,
            .ruletype = type,
            .condition = std::move(condition),
            .progress = progress,
            .index = index,
            .describe = "step " + std::to_string(index),
            .award = {{.configid = 8002, .count = 10}}};
}

inline activity::ActivityData activityOf(ActivityId id, std::vector<Rule> rules = {}, int64_t outside = 2) {
    return {.gmid = id.activityid * 100 + id.picture,
            .activityid = id.activityid,
            .endtime = g_server_time + 3600,
            .activityname = std::to_string(id.activityid),
            .openday = 1,
            .outside = outside,
            .picture = id.picture,
            .rule = std::move(rules)};
}

inline void publish(Client& client, const activity::ActivityData& data) {
    client.answer(activity::MSG_ACTIVITY_NOTICECNANGE_RESP{
        .changelist = {
            {.gmid = data.gmid, .activityid = data.activityid, .outside = data.outside, .inside = data.inside}}});
    client.answer(activity::MSG_ACTIVITY_GETDATA_RESP{.list = {data}}).sent();
}
