#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

// The rows of a list that have been asked for and not answered yet. Servers take several rows whole or not at all, so
// "all of them" leaves out what was tapped a moment ago.
class AskedRows {
public:
    std::vector<int64_t> others(std::vector<int64_t> ids) const {  // those of `ids` that nobody has asked for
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
