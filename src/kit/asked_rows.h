#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

// The rows of a list whose requests are pending. A server refuses a request for several rows as a whole if one of them
// is already done. So a button such as "claim all" must leave out the pending ones: let it ask for `others(ids)`. Call
// `add` with each request and `drop` with its answer.
class AskedRows {
public:
    std::vector<int64_t> others(std::vector<int64_t> ids) const {  // those of `ids` that aren't pending
        const auto asked = [this](int64_t id) { return std::count(_ids.begin(), _ids.end(), id) > 0; };
        ids.erase(std::remove_if(ids.begin(), ids.end(), asked), ids.end());
        return ids;
    }

    void add(const std::vector<int64_t>& ids) { _ids.insert(_ids.end(), ids.begin(), ids.end()); }

    void drop(const std::vector<int64_t>& ids) {
        const auto answered = [&ids](int64_t id) { return std::count(ids.begin(), ids.end(), id) > 0; };
        _ids.erase(std::remove_if(_ids.begin(), _ids.end(), answered), _ids.end());
    }

private:
    std::vector<int64_t> _ids;
};
