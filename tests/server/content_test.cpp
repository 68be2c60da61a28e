// What operators decide stands in many files.
#include <gmock/gmock.h>

#include "../../server/content.h"
#include "engine/base/log.h"

namespace zel {
namespace {

TEST(ServerContent, FilesAreJoined) {
    EXPECT_EQ(Joined(R"({"news": [1,
                     // old
                     2], "a": 1, "params": {"x": "1"}})",
                     R"({"params": {"y": "2"}, "news": [3], "a": {"b": []}})"),
              R"({"news":[1,2,3],"a":{"b": []},"params":{"x":"1","y":"2"}})");
}

TEST(ServerContent, OursIsReadable) {
    std::string complaints;
    SetLogSink([&](LogLevel, std::string_view text) { complaints += text; });
    const ServerContent content = ServerContent::Read();
    SetLogSink({});
    EXPECT_EQ(complaints, "");
    EXPECT_FALSE(content.login_incentives.empty());
    EXPECT_FALSE(content.help.empty());
}

}  // namespace
}  // namespace zel
