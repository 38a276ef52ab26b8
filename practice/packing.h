#pragma once
#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <type_traits>
#include <vector>

#include "proto/message.h"
#include "tables/table.h"

// Lists the members of a struct that are stored. They can be whole numbers, flags, enums, texts, records of the .proto
// files, other such structs, and vectors, arrays, sets, maps, pairs and optionals of them. They are stored by name:
// add, remove and move members freely. One that a save lacks keeps its default. To change a member's type, rename it.
#define KEEP(...)                         \
    template <class Visit>                \
    void keptMembers(Visit&& visit) {     \
        visit(#__VA_ARGS__, __VA_ARGS__); \
    }

// Converts values to bytes and back. Several values are stored as chunks, each after its length.
namespace practice::packing {

void addChunk(std::string& to, std::string_view chunk);
std::string_view takeChunk(std::string_view& from);                                         // "" at the end
std::string_view takeName(std::string_view& names);                                         // of "a, b, c"
std::optional<std::string_view> chunkNamed(std::string_view bytes, std::string_view name);  // bytes: names and values

template <class T, class = void>
constexpr bool isRecord = false;
template <class T>
constexpr bool isRecord<T, std::void_t<decltype(typeOf(static_cast<const T*>(nullptr)))>> = true;

template <class T>
struct Packer {
    static std::string pack(const T& value) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            return std::to_string(int64_t(value));
        } else if constexpr (isRecord<T>) {
            return encode(typeOf(&value), &value);
        } else {
            std::string bytes;
            const_cast<T&>(value).keptMembers([&](std::string_view names, auto&... members) {
                ((addChunk(bytes, takeName(names)),
                  addChunk(bytes, Packer<std::decay_t<decltype(members)>>::pack(members))),
                 ...);
            });
            return bytes;
        }
    }

    static T unpack(std::string_view bytes) {
        T value{};
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            value = T(strtoll(std::string(bytes).c_str(), nullptr, 10));
        } else if constexpr (isRecord<T>) {
            if (!decode(typeOf(&value), bytes, &value)) return T{};
        } else {
            value.keptMembers([&](std::string_view names, auto&... members) {
                const auto read = [&](auto& member) {
                    if (const auto chunk = chunkNamed(bytes, takeName(names)))
                        member = Packer<std::decay_t<decltype(member)>>::unpack(*chunk);
                };
                (read(members), ...);
            });
        }
        return value;
    }
};

template <class T>
std::string pack(const T& value) {
    return Packer<T>::pack(value);
}

template <class T>
T unpack(std::string_view bytes) {  // "" gives the default value
    return Packer<T>::unpack(bytes);
}

template <>
struct Packer<std::string> {
    static std::string pack(const std::string& text) { return text; }
    static std::string unpack(std::string_view bytes) { return std::string(bytes); }
};

template <class Pair, class First, class Second>
struct PairPacker {
    static std::string pack(const Pair& pair) {
        const auto& [first, second] = pair;
        std::string bytes;
        addChunk(bytes, packing::pack(first));
        addChunk(bytes, packing::pack(second));
        return bytes;
    }

    static Pair unpack(std::string_view bytes) {
        const std::string_view first = takeChunk(bytes);
        return {packing::unpack<First>(first), packing::unpack<Second>(takeChunk(bytes))};
    }
};

template <class First, class Second>
struct Packer<std::pair<First, Second>> : PairPacker<std::pair<First, Second>, std::remove_const_t<First>, Second> {};
template <>
struct Packer<List::Pair> : PairPacker<List::Pair, int64_t, int64_t> {};

template <class Many>
struct ManyPacker {
    using One = typename Many::value_type;

    static std::string pack(const Many& all) {
        std::string bytes;
        for (const One& one : all) addChunk(bytes, packing::pack(one));
        return bytes;
    }

    static Many unpack(std::string_view bytes) {
        Many all;
        while (!bytes.empty()) all.insert(all.end(), packing::unpack<One>(takeChunk(bytes)));
        return all;
    }
};

template <class T>
struct Packer<std::vector<T>> : ManyPacker<std::vector<T>> {};
template <class T>
struct Packer<std::set<T>> : ManyPacker<std::set<T>> {};
template <class Key, class T>
struct Packer<std::map<Key, T>> : ManyPacker<std::map<Key, T>> {};

template <class T, size_t size>
struct Packer<std::array<T, size>> : ManyPacker<std::array<T, size>> {
    static std::array<T, size> unpack(std::string_view bytes) {
        std::array<T, size> all{};
        for (T& one : all) one = packing::unpack<T>(takeChunk(bytes));
        return all;
    }
};

template <class T>
struct Packer<std::optional<T>> {
    static std::string pack(const std::optional<T>& maybe) { return maybe ? "+" + packing::pack(*maybe) : ""; }

    static std::optional<T> unpack(std::string_view bytes) {
        return bytes.empty() ? std::nullopt : std::optional<T>(packing::unpack<T>(bytes.substr(1)));
    }
};
}  // namespace practice::packing
