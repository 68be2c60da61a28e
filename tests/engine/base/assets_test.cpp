/*
 * Checks that listed assets can be found and read by their path from the root, that folders and
 * unknown names count as missing, and that replacements hide the program's own files until they
 * are taken away.
 */
#include "engine/base/assets.h"

#include <gtest/gtest.h>

using namespace zel;

TEST(Assets, AreFilesBelowTheRoot) {
    const std::vector<std::string> sounds = ListAssets("sounds/music");
    ASSERT_FALSE(sounds.empty());
    EXPECT_TRUE(sounds.front().starts_with("sounds/music/")) << sounds.front();
    EXPECT_TRUE(HasAsset(sounds.front()));
    EXPECT_FALSE(ReadAsset(sounds.front()).value_or("").empty());
    for (const char* none : {"", "sounds", "sounds/", "sounds/no such sound"}) {
        EXPECT_FALSE(HasAsset(none)) << none;
        EXPECT_EQ(ReadAsset(none), std::nullopt) << none;
    }
}

TEST(Assets, NewerFilesStandInPlaceOfTheProgramsOwn) {
    const std::optional<std::string> own = ReadAsset("settings.json");
    ReplaceAssets({{"settings.json", "newer"}});
    EXPECT_EQ(ReadAsset("Settings.json"), "newer");
    // An empty set takes all replacements away, which also keeps them from later tests.
    ReplaceAssets({});
    EXPECT_EQ(ReadAsset("settings.json"), own);
}
