/*
 * Opens films that MakeAvi builds in memory and reads them back picture by picture, with their
 * times and sound. Bytes that are no whole film must be refused with a reason.
 */
#include "engine/media/video_file.h"

#include <gtest/gtest.h>

#include "avi.h"

using namespace zel;

TEST(VideoFile, GivesItsPicturesInTimeAndItsSound) {
    const std::vector<std::uint32_t> colours{0xff0000, 0x00ff00, 0x0000ff};
    std::string failure;
    const std::unique_ptr<VideoFile> file = VideoFile::Open(MakeAvi(colours), failure);
    ASSERT_TRUE(file) << failure;
    EXPECT_EQ(file->Width(), 16);
    EXPECT_EQ(file->Height(), 8);
    EXPECT_EQ(file->Sound().channels, 2);
    // Three pictures of a quarter second each make 0.75 seconds, at 32000 sound frames a second.
    EXPECT_NEAR(file->Sound().length / 32000.0, 0.75, 0.01);
    Pixels picture;
    double seconds = -1;
    for (std::size_t i = 0; i < colours.size(); ++i) {
        ASSERT_TRUE(file->Read(picture, seconds)) << i;
        EXPECT_DOUBLE_EQ(seconds, 0.25 * static_cast<double>(i));
        // The mask drops the top byte, since the colours given to MakeAvi have none.
        EXPECT_EQ(picture.argb.at(20) & 0xffffff, colours[i]);
    }
    EXPECT_FALSE(file->Read(picture, seconds));
    // Having come to the end, the file must still be able to go back and read again.
    file->Seek(0);
    ASSERT_TRUE(file->Read(picture, seconds));
    EXPECT_EQ(picture.argb.at(20) & 0xffffff, colours[0]);
}

TEST(VideoFile, RefusesWhatIsNoFilmOrLeadsElsewhere) {
    const std::string film = MakeAvi({0xff0000});
    // The last two are playlists, which hold no pictures but name another file. Opening must fail
    // instead of following that name.
    for (const std::string& bytes : {std::string(), std::string("not found"), film.substr(0, 100),
                                     std::string("#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nfile:///etc/passwd\n"),
                                     std::string("ffconcat version 1.0\nfile /etc/passwd\n")}) {
        std::string failure;
        EXPECT_FALSE(VideoFile::Open(bytes, failure)) << bytes;
        EXPECT_NE(failure, "");
    }
}
