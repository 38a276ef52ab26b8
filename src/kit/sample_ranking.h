#pragma once
#include <memory>

#include "proto/ranking.h"

// For SAMPLE: five players in the records of a ranking, with values that fall from `best`.
template <class Record>
std::shared_ptr<std::vector<Record>> sampleRanking(int64_t Record::*id, int64_t Record::*head, int64_t Record::*value,
                                                   int64_t best) {
    static constexpr std::pair<const char*, int64_t> PLAYERS[] = {
        {"晨羽", 115121}, {"提灯的旅人", 225141}, {"纸鸢", 315111}, {"南风知意", 425101}, {"程行舟", 131011}};
    const auto records = std::make_shared<std::vector<Record>>();
    for (const auto& [name, look] : PLAYERS) {
        const int64_t ahead = int64_t(records->size());
        Record& record = records->emplace_back();
        record.name = name;
        record.lv = 150 - 3 * ahead;
        record.modelid = look;
        record.*id = 101 + ahead;
        record.*head = look;
        record.*value = best - best * ahead / 10;
    }
    return records;
}

inline std::shared_ptr<std::vector<ranking::Ranker>> sampleRankers(int64_t param, int64_t param2) {
    using ranking::Ranker;
    const auto rankers = sampleRanking(&Ranker::id, &Ranker::configid, &Ranker::param, param);
    for (Ranker& one : *rankers) one.param2 = param2 * one.param / param;
    return rankers;
}
