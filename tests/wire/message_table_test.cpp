/*
 * Checks the table that ties message ids to directions, replies and body types, then sends each
 * body type through writeBody and readBody. For that, setValue fills a message by reflection,
 * without knowing its type, so a message added to the table is covered without a new test.
 */
#include "Classes/net/message_table.h"

#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include "Classes/net/frame.h"

namespace {

using google::protobuf::DescriptorPool;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Fills one field, and a message field with its own fields in turn; lists get a single element.
// This ends only because no message in the schema contains itself. Reflection demands Add for
// lists and Set for single fields, so the types without a choice below must not be repeated ones.
void setValue(Message& message, const FieldDescriptor* field) {
    const auto* access = message.GetReflection();
    const bool list = field->is_repeated();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            // A negative number takes ten bytes on the wire, the longest form of an int32.
            return list ? access->AddInt32(&message, field, -7) : access->SetInt32(&message, field, -7);
        case FieldDescriptor::CPPTYPE_INT64:
            // Too large for 32 bits, so a value cut down on the way would show.
            return access->SetInt64(&message, field, 1LL << 40);
        case FieldDescriptor::CPPTYPE_BOOL:
            return access->SetBool(&message, field, true);
        case FieldDescriptor::CPPTYPE_FLOAT:
            return access->SetFloat(&message, field, 1.5f);
        case FieldDescriptor::CPPTYPE_STRING:
            return list ? access->AddString(&message, field, "将军")
                        : access->SetString(&message, field, "将军");
        case FieldDescriptor::CPPTYPE_ENUM:
            return access->SetEnum(&message, field, field->enum_type()->value(0));
        case FieldDescriptor::CPPTYPE_MESSAGE: {
            Message* part =
                list ? access->AddMessage(&message, field) : access->MutableMessage(&message, field);
            for (int i = 0; i < part->GetDescriptor()->field_count(); ++i)
                setValue(*part, part->GetDescriptor()->field(i));
            return;
        }
        default:
            FAIL() << "a field type that the schema does not use: " << field->full_name();
    }
}

}  // namespace

TEST(MessageTable, EveryMessageHasItsDirectionAndItsReply) {
    for (const MessageKind& kind : allMessages()) {
        SCOPED_TRACE(describe(kind.id));
        // Addresses are compared, so a second entry with the same id would be found out: the
        // search can return only one of them.
        EXPECT_EQ(findMessage(kind.id), &kind) << "an id stands for one message only";
        // The upper half of an id tells the direction: 0x1000 marks requests, while a reply such
        // as 0x10010064 has 0x1001.
        const bool request = static_cast<std::uint32_t>(kind.id) >> 16 == 0x1000;
        EXPECT_EQ(kind.direction, request ? Direction::ToServer : Direction::FromServer);
        // A message whose reply is awaited must name at least one, in the first place; empty
        // places after it are skipped.
        EXPECT_EQ(kind.awaited() && kind.replies[0] == MessageId::None, false);
        for (MessageId reply : kind.replies) {
            if (reply == MessageId::None) continue;
            ASSERT_TRUE(findMessage(reply));
            EXPECT_EQ(findMessage(reply)->direction, Direction::FromServer);
        }
    }
    EXPECT_EQ(findMessage(MessageId::Rapid)->replies[0], static_cast<MessageId>(0x10010064));
    EXPECT_FALSE(findMessage(static_cast<MessageId>(0x10000013)));
}

TEST(MessageTable, EveryBodyTravelsWholeAndPrints) {
    for (const MessageKind& kind : allMessages()) {
        if (!kind.body) continue;
        SCOPED_TRACE(describe(kind.id));
        std::unique_ptr<Message> sent(kind.body->New()), got(kind.body->New());
        for (int i = 0; i < sent->GetDescriptor()->field_count(); ++i)
            setValue(*sent, sent->GetDescriptor()->field(i));
        readBody(writeBody(*sent), *got);
        EXPECT_EQ(got->DebugString(), sent->DebugString());
        // Two empty messages would also be equal, so this makes sure that something was sent.
        EXPECT_NE(got->DebugString(), "");
    }
}

TEST(Schema, MessagesThatOnlyScriptsNameAreRegisteredToo) {
    for (const char* name : {"ConsoleProto", "ActivityGamboData", "DrawFriendRes", "WorldBossObserverAck"})
        EXPECT_TRUE(DescriptorPool::generated_pool()->FindMessageTypeByName(name)) << name;
    EXPECT_TRUE(DescriptorPool::generated_pool()->FindFileByName("WorldWarPart.proto"));
}
