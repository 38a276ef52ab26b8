#include "platform/widgets/text_field.h"

#include <gtest/gtest.h>

#include "platform/widgets/stage.h"
#include "platform/xml.h"

namespace {
struct Typing : testing::Test {
    Stage stage;
    std::string said;

    Node& show(const char* field) {
        Node& shown = stage.root.add(readLayout(XmlFile("test.xml", std::string("<Layout>") + field + "</Layout>")));
        shown.setFill();
        stage.frame(0);
        Node& made = *shown.children.back();
        made.onTyped([this](const std::string& text) { said += text + " "; });
        return made;
    }

    void tap(Point at) {
        stage.touch(Touch::Began, at);
        stage.touch(Touch::Ended, at);
        stage.frame(0);
    }

    void keys(std::initializer_list<Key> keys, bool select = false) {
        for (Key key : keys) stage.key(key, select);
        stage.frame(0);
    }

    void type(const char* text) {
        stage.typeText(text);
        stage.frame(0);
    }
};
}  // namespace

TEST_F(Typing, EditsAtTheCaret) {
    Node& field = show(R"(<TextField width="300" height="50"/>)");
    type("nobody listens");
    EXPECT_EQ(field.text(), "");
    tap(field.centre());
    EXPECT_EQ(stage.focused(), &field);
    type("你好吗");
    keys({Key::Left});
    type("a\tb\n");  // no control characters
    EXPECT_EQ(field.text(), "你好ab吗");
    keys({Key::Backspace, Key::Home, Key::Delete});
    EXPECT_EQ(field.text(), "好a吗");
    keys({Key::Right}, true);
    EXPECT_EQ(field.field()->selected().size(), 1u);
    type("x");
    EXPECT_EQ(field.text(), "xa吗");
    keys({Key::SelectAll, Key::Backspace, Key::Backspace, Key::Delete});
    EXPECT_EQ(field.text(), "");
    said.clear();
    type("完");
    keys({Key::Enter});
    EXPECT_EQ(said, "完 ");
    EXPECT_EQ(stage.focused(), nullptr);
}

TEST_F(Typing, ShowsWhatTheInputMethodComposes) {
    Node& field = show(R"(<TextField width="300" height="50" text="你吗" hint="说点什么"/>)");
    tap(field.centre());
    keys({Key::Left});
    said.clear();
    stage.compose("hao");
    stage.frame(0);
    EXPECT_EQ(field.text(), "你吗");
    EXPECT_EQ(field.pieces()[0].text, "你hao吗");
    ASSERT_EQ(field.field()->composing().size(), 1u);
    EXPECT_EQ(said, "");
    stage.compose("");
    type("好");
    EXPECT_EQ(field.pieces()[0].text, "你好吗");
    keys({Key::SelectAll, Key::Delete});
    EXPECT_EQ(field.pieces()[0].text, "说点什么");
    EXPECT_TRUE(field.field()->showsHint());
}

TEST_F(Typing, KeepsLimitsAndSecrets) {
    Node& field = show(R"(<TextField width="300" height="50" most="4" secret="true"/>)");
    tap(field.centre());
    type("密码123456");
    EXPECT_EQ(field.text(), "密码12");
    EXPECT_EQ(field.pieces()[0].text, "●●●●");
    type("3");
    EXPECT_EQ(field.text(), "密码12");
    keys({Key::Left, Key::Left}, true);
    type("xyz");
    EXPECT_EQ(field.text(), "密码xy");
}

TEST_F(Typing, TheCaretFollowsTheFingerAndLongTextsMove) {
    Node& field = show(R"(<TextField width="120" height="50" size="20" padding="0"/>)");
    tap(field.centre());
    type("一二三四五六七八九十");
    const auto caret = field.field()->caret();
    ASSERT_TRUE(caret);
    EXPECT_LE(caret->x, 120);
    EXPECT_LT(field.pieces()[0].at.x, -50);
    keys({Key::Home});
    EXPECT_FLOAT_EQ(field.pieces()[0].at.x, 0);
    stage.frame(1);
    tap(field.toStage({41, 25}));
    type("|");
    EXPECT_EQ(field.text(), "一二|三四五六七八九十");
    tap(field.centre());
    tap(field.centre());  // twice in short time
    EXPECT_EQ(field.field()->selected().size(), 1u);
    field.setText("x");  // code may change it meanwhile: the caret stands behind it
    type("y");
    EXPECT_EQ(field.text(), "xy");
    tap({5, 5});
    EXPECT_EQ(stage.focused(), nullptr);
}

TEST_F(Typing, AFieldOverALabelHidesItMeanwhile) {
    Node& field = show(R"(<Panel width="100" height="40"><Text name="Text_n" text="7"/></Panel>
        <TextField width="100" height="40" label="Text_n"/>)");
    Node& label = (*field.parent)["Text_n"];
    tap(field.centre());
    EXPECT_FLOAT_EQ(label.opacity(), 0);
    type("12");
    keys({Key::Enter});
    EXPECT_FLOAT_EQ(label.opacity(), 1);
    EXPECT_EQ(field.text(), "");
    EXPECT_EQ(said, "12 ");
}

TEST_F(Typing, SeveralLines) {
    Node& field = show(R"(<TextField width="200" height="200" size="20" wrap="true"/>)");
    tap(field.centre());
    type("一二三");
    keys({Key::Enter});
    type("四五六");
    EXPECT_EQ(field.text(), "一二三\n四五六");
    keys({Key::Left, Key::Up});
    type("|");
    EXPECT_EQ(field.text(), "一二|三\n四五六");
    EXPECT_EQ(stage.focused(), &field);
}

TEST_F(Typing, KeysLeadToTheNextFieldAndATapBehindItOnlyEndsTyping) {
    show(R"(<Panel name="behind" fill="true" touch="true"/><Panel arrange="column">
        <Panel><TextField name="account" width="100" height="40"/></Panel>
        <TextField name="hidden" width="100" height="40" hidden="true"/>
        <Panel><TextField name="secret" width="100" height="40"/></Panel></Panel>)");
    Node& root = stage.root;
    int entered = 0, closed = 0;
    root["secret"].onEnter([&] { entered++; });
    root["behind"].onTap([&] { closed++; });
    tap(root["account"].centre());
    keys({Key::Tab});
    EXPECT_EQ(stage.focused(), &root["secret"]);
    tap({5, 5});
    EXPECT_EQ(stage.focused(), nullptr);
    EXPECT_EQ(closed, 0);
    tap({5, 5});
    EXPECT_EQ(closed, 1);
    tap(root["account"].centre());
    keys({Key::Enter, Key::Enter});
    EXPECT_EQ(stage.focused(), nullptr);
    EXPECT_EQ(entered, 1);
}
