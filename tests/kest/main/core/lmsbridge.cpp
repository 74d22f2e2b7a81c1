#include "kest/main/core/lmsbridge.h"

#include "tests/platform/user/stage.h"

#include <cstring>
#include <string>

TEST(LmsBridge, HandsCallsToTheHostAndItsAnswersBack)
{
    EXPECT_EQ(LMSInitialize(""), 0); // before there is a host
    EXPECT_STREQ(LMSGetValue("x"), "");

    std::string lastCall;
    SetLmsHostWindow(
        Open(WS_POPUP, {}, nullptr, [&](HWND, UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
            if (message != lmsMessage)
                return {};
            auto& call = *reinterpret_cast<LmsCall*>(lParam);
            lastCall = std::string(call.name) + " " + call.argument;
            call.result = 7;
            if (strcmp(call.argument, "unknown") == 0)
                return 0;
            if (strcmp(call.argument, "own text") == 0)
                call.second = "the host's";
            else if (strcmp(call.argument, "appended") == 0)
                strcat(const_cast<char*>(call.second), "more");
            else if (strcmp(call.name, "LMSGetValue") == 0)
                strcpy(const_cast<char*>(call.second), "written");
            return 0;
        }));
    EXPECT_EQ(LMSInitialize("a"), 7);
    EXPECT_EQ(LMSSetValue("score", "80"), 7);
    EXPECT_EQ(lastCall, "LMSSetValue score");
    EXPECT_STREQ(LMSGetValue("x"), "written");
    EXPECT_STREQ(LMSGetValue("own text"), "the host's");
    EXPECT_STREQ(LMSGetValue("appended"), "more");
    EXPECT_STREQ(LMSGetValue("unknown"), "");
    EXPECT_EQ(ValueFromHost("unknown"), nullptr);

    std::string parameter = "end";
    EXPECT_EQ(LMSFinish(parameter.c_str()), 0); // the host takes it later
    parameter = "new";
    EXPECT_EQ(lastCall, "LMSGetValue unknown");
    MSG message;
    while (PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE))
        DispatchMessageA(&message);
    EXPECT_EQ(lastCall, "LMSFinish end");
    SetLmsHostWindow(nullptr);
}
