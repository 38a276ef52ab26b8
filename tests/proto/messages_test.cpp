// Every message against the protobuf library and the server's own schema.
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <memory>

#include "proto/activity.h"
#include "proto/chapter.h"
#include "proto/competition.h"
#include "proto/message.h"

using namespace google::protobuf;

namespace {
struct Schema {
    DescriptorPool pool;
    DynamicMessageFactory factory{&pool};

    Schema() {
        FileDescriptorSet files;
        std::ifstream in(DESCRIPTORS, std::ios::binary);
        EXPECT_TRUE(files.ParseFromIstream(&in));
        for (auto& file : files.file()) EXPECT_TRUE(pool.BuildFile(file));
    }

    std::unique_ptr<Message> make(const MessageType& type) {
        return std::unique_ptr<Message>(
            factory.GetPrototype(pool.FindMessageTypeByName(std::string("zentari.") + type.name))->New());
    }
};

class Filler {
    int64_t next = 1;

public:
    void fill(Message& message) {
        const Reflection& to = *message.GetReflection();
        for (int i = 0; i < message.GetDescriptor()->field_count(); i++) {
            const FieldDescriptor* field = message.GetDescriptor()->field(i);
            next = next * 37 % 1000003;
            for (int n = field->is_repeated() ? 2 : 1; n; n--) switch (field->cpp_type()) {
#define SET(Type, value)                                                                                \
    field->is_repeated() ? to.Add##Type(&message, field, value) : to.Set##Type(&message, field, value); \
    break
                    case FieldDescriptor::CPPTYPE_INT64:
                        SET(Int64, next << 20);
                    case FieldDescriptor::CPPTYPE_UINT64:
                        SET(UInt64, uint64_t(next) << 20);
                    case FieldDescriptor::CPPTYPE_INT32:
                        SET(Int32, int32_t(-next));
                    case FieldDescriptor::CPPTYPE_UINT32:
                        SET(UInt32, uint32_t(next));
                    case FieldDescriptor::CPPTYPE_BOOL:
                        SET(Bool, true);
                    case FieldDescriptor::CPPTYPE_STRING:
                        SET(String, std::to_string(next));
                    default:
                        fill(field->is_repeated() ? *to.AddMessage(&message, field)
                                                  : *to.MutableMessage(&message, field));
                }
        }
    }
};

TEST(Messages, EveryOneTravelsAsItsProtoFileSays) {
    Schema schema;
    Filler filler;
    for (int id : messageIds()) {
        const MessageType& type = *MessageType::find(id);
        const auto peer = schema.make(type), back = schema.make(type);
        filler.fill(*peer);
        void* const ours = type.make();
        EXPECT_TRUE(decode(type, peer->SerializeAsString(), ours)) << type.name;
        EXPECT_TRUE(back->ParseFromString(encode(type, ours)) && util::MessageDifferencer::Equals(*peer, *back))
            << type.name;
        type.free(ours);
    }
}

// Only the packages whose server schema is known. Messages that were added because an id had none stand at the end of
// the file, and aren't counted.
TEST(Messages, CountsAreThoseOfTheServersSchema) {
    const struct {
        const char* package;
        int records, requests, answers, fields, enumerations;
    } control[] = {
        {"activity", 31, 39, 69, 595, 1}, {"adventure", 1, 3, 5, 24, 0},  {"arena", 10, 9, 25, 190, 2},
        {"artifact", 2, 9, 14, 65, 0},    {"battle", 9, 0, 0, 62, 3},     {"boss", 2, 2, 3, 19, 1},
        {"box", 1, 0, 1, 5, 0},           {"champion", 4, 11, 19, 94, 1}, {"chaos", 2, 4, 6, 34, 0},
        {"chapter", 2, 3, 7, 27, 0},      {"chase", 3, 4, 6, 35, 0},      {"chat", 2, 2, 4, 45, 1},
        {"comment", 1, 3, 3, 20, 0},      {"compet", 8, 6, 19, 129, 2},   {"competition", 10, 5, 14, 145, 0}};
    Schema schema;
    for (auto& expected : control) {
        const FileDescriptor* const file = schema.pool.FindFileByName(std::string(expected.package) + ".proto");
        ASSERT_TRUE(file) << expected.package;
        int records = 0, requests = 0, answers = 0, fields = 0;
        const int declared = expected.records + expected.requests + expected.answers;
        for (int i = 0; i < std::min(declared, file->message_type_count()); i++) {
            const std::string name(file->message_type(i)->name());
            const bool request = name.size() > 4 && name.compare(name.size() - 4, 4, "_REQ") == 0;
            if (name.compare(0, 4, "MSG_"))
                records++;
            else if (request)
                requests++;
            else
                answers++;
            fields += file->message_type(i)->field_count();
        }
        EXPECT_EQ(records, expected.records) << expected.package;
        EXPECT_EQ(requests, expected.requests) << expected.package;
        EXPECT_EQ(answers, expected.answers) << expected.package;
        EXPECT_EQ(fields, expected.fields) << expected.package;
        EXPECT_EQ(file->enum_type_count(), expected.enumerations) << expected.package;
    }
}

TEST(Messages, AnswersHaveTheIdOfTheirRequestPlusTenThousand) {
    for (int id : messageIds()) {
        const std::string name = MessageType::find(id)->name;
        const MessageType* const answer = MessageType::find(id + 10000);
        if (name.size() > 4 && name.compare(name.size() - 4, 4, "_REQ") == 0 && answer)
            EXPECT_EQ(name.substr(0, name.size() - 4) + "_RESP", answer->name);
    }
}

TEST(Messages, AFieldWithADefaultStaysAtHomeUntilItIsSet) {
    const chapter::MSG_CHAPTER_CHALLENGE_REQ request{.levelid = 0};
    EXPECT_EQ(encode(typeOf(&request), &request), std::string("\x08\0", 2));
    const item::Award none{.star = 0};
    item::Award back;
    EXPECT_TRUE(decode(typeOf(&back), encode(typeOf(&none), &none), &back));
    EXPECT_EQ(back.star, 0);
}

// A newer server may send unknown fields. Their encoding tells where they end.
TEST(Messages, FieldsThatTheClientDoesNotKnowArePassedOver) {
    const std::string level("\x08\x05", 2), unknown[] = {{"\xa0\x06\x96\x01", 4},
                                                         {"\xa1\x06\x08\x09\x08\x09\x08\x09\x08\x09", 10},
                                                         {"\xa2\x06\x02\x08\x09", 5},
                                                         {"\xa5\x06\x08\x09\x08\x09", 6}};
    for (const std::string& field : unknown) {
        chapter::MSG_CHAPTER_CHALLENGE_REQ request;
        EXPECT_TRUE(decode(typeOf(&request), field + level + field, &request));
        EXPECT_EQ(request.levelid, 5);
        EXPECT_FALSE(decode(typeOf(&request), level + field.substr(0, field.size() - 1), &request));
    }
}

TEST(Messages, BrokenOnesAreRefused) {
    const chapter::MSG_CHAPTER_CHALLENGE_RESP battle{.data = {.round = {{.action = {{.target = {{.off_hp = -7}}}}}}}};
    const std::string whole = encode(typeOf(&battle), &battle);
    int accepted = 0;
    for (size_t length = 0; length < whole.size(); length++) {
        chapter::MSG_CHAPTER_CHALLENGE_RESP cut;
        accepted += decode(typeOf(&cut), whole.substr(0, length), &cut);
    }
    EXPECT_EQ(accepted, 3);  // between two fields of the answer itself

    const auto refused = [](std::string bytes) {
        competition::MSG_COMPETITION_WARRECORD_RESP answer;
        return !decode(typeOf(&answer), bytes, &answer);
    };
    EXPECT_TRUE(refused("\x12\xff\xff\xff\xff\x0f"));                          // a length of 4 GB
    EXPECT_TRUE(refused(std::string("\x12\x02\x12\x05", 4) + "12345"));        // an inner length beyond the outer
    EXPECT_TRUE(refused(std::string(1, '\0')));                                // field 0
    EXPECT_TRUE(refused("\x08\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01"));  // a number of eleven bytes
    std::string bomb;
    for (int i = 0; i < 1 << 20; i++) bomb += std::string("\x12\0", 2);
    EXPECT_TRUE(refused(bomb));  // a million records in 2 MB
}
}  // namespace
