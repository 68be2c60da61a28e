/*
 * Checks the reading of asset packs, the cache that keeps them and the download that fills it. A
 * small pack built in memory is the common material: it is searched, damaged byte by byte, stored
 * under several versions and served by a loopback server. The download tests make one attempt
 * after another against that server and change its answers in between. Each attempt is a new call,
 * so what a cut download leaves behind must outlive the call that began it. The offsets that the
 * server records tell whether an attempt used the cache, went on or started again.
 */
#include "engine/net/pack.h"

#include <gmock/gmock.h>

#include "engine/net/hash.h"
#include "engine/net/pack_cache.h"
#include "loopback.h"
#include "player_folder.h"

namespace zel {
namespace {

using testing::ElementsAre;

using PackTest = PlayerFolderTest;

// 5000 equal letters shrink to almost nothing, so a pack below 1000 bytes shows that assets are
// stored compressed.
const std::string kTable(5000, 't');

// The four assets cover mixed case in paths, two types under one name, an asset without bytes and
// a path without an extension.
std::string SmallPack(std::string_view text = "picture") {
    return WritePack("atlas/ui", {{"Assets/Resources/Data/Table.asset", "table", kTable},
                                  {"assets/effects/Effect07.png", "texture", std::string(text)},
                                  {"assets/effects/effect07.txt", "text", ""},
                                  {"____cryptosign____atlas/ui", "text", "x"}});
}

TEST_F(PackTest, GivesItsAssetsByPathNameAndType) {
    const auto pack = Pack::Open(SmallPack());
    ASSERT_TRUE(pack);
    EXPECT_EQ(pack->Name(), "atlas/ui");
    // Crc covers the whole file. The comparison also needs WritePack to give the same bytes for
    // the same assets each time.
    EXPECT_EQ(pack->Crc(), Crc32(SmallPack()));
    EXPECT_LT(pack->Bytes().size(), 1000u);

    // A name matches a whole path or a file name without its extension, in any case, but not a
    // part of one. An empty type accepts any: "Effect07" alone gives the .png, which SmallPack
    // lists before the .txt.
    const struct {
        const char *name, *type, *path;
    } cases[] = {{"assets/resources/data/table.asset", "", "assets/resources/data/table.asset"},
                 {"TABLE", "table", "assets/resources/data/table.asset"},
                 {"Effect07", "", "assets/effects/effect07.png"},
                 {"Effect07", "text", "assets/effects/effect07.txt"},
                 {"____cryptosign____atlas/ui", "", "____cryptosign____atlas/ui"},
                 {"table", "texture", "none"},
                 {"effect", "", "none"}};
    for (const auto& [name, type, path] : cases) {
        const Pack::Entry* entry = pack->Find(name, type);
        EXPECT_EQ(entry ? entry->path : "none", path) << name;
    }
    EXPECT_EQ(pack->Read(*pack->Find("table")), kTable);
    EXPECT_EQ(pack->Read(*pack->Find("effect07")), "picture");
    // An asset of zero bytes reads as an empty string, which differs from a failed read.
    EXPECT_EQ(pack->Read(*pack->Find("effect07", "text")), "");
}

TEST_F(PackTest, RefusesEveryDamage) {
    const std::string whole = SmallPack();
    // Tries each shorter length from zero up, and a flip of the lowest bit in each byte.
    for (std::size_t i = 0; i < whole.size(); ++i) {
        EXPECT_FALSE(Pack::Open(whole.substr(0, i)));
        std::string flipped = whole;
        flipped[i] ^= 1;
        EXPECT_FALSE(Pack::Open(flipped));
    }
    EXPECT_FALSE(Pack::Open(whole + "x"));
}

// Bytes that were made to harm carry a right checksum. The sanitizers watch what the reader does with them.
TEST_F(PackTest, SurvivesFalseTablesWithARightChecksum) {
    const std::string whole = SmallPack();
    int opened = 0;
    // The first 12 bytes stay as they are, apart from the checksum in bytes 8 to 11. It covers
    // what follows from byte 12 on and is computed anew after each change, so that the reader gets
    // past it to the tables.
    for (std::size_t i = 12; i < whole.size(); ++i)
        for (int value : {0, 1, 0x7f, 0xff}) {
            std::string false_table = whole;
            false_table[i] = static_cast<char>(value);
            const std::uint32_t crc = Crc32(std::string_view(false_table).substr(12));
            std::memcpy(&false_table[8], &crc, sizeof crc);
            if (const auto pack = Pack::Open(false_table)) {
                ++opened;
                for (const Pack::Entry& entry : pack->Entries()) pack->Read(entry);
            }
        }
    // If nothing opened, the checksum would have been set wrongly and the loop would have tested
    // nothing beyond it.
    EXPECT_GT(opened, 0);
}

constexpr const char* kHash = "0123456789abcdef0123456789abcdef";

TEST_F(PackTest, TheCacheKeepsVersionsApart) {
    const PackCache cache = PlayerPackCache();
    // "other" shares its hash with "old", and its name lies in a folder below that of "atlas/ui".
    // Removing the other versions of "now" must take "old" and leave this one.
    const PackId now{"atlas/ui", kHash}, old{"atlas/ui", std::string(32, 'a')},
        other{"atlas/ui/x", std::string(32, 'a')};
    for (const PackId& id : {now, old, other}) EXPECT_TRUE(cache.Store(id, id.name));
    cache.RemoveOtherVersions(now);
    EXPECT_TRUE(cache.Has(now));
    EXPECT_FALSE(cache.Has(old));
    // Names and hashes become parts of a file path, so those that climb out of the folder or are
    // empty must be refused.
    for (const PackId& id : {PackId{"../../x", kHash}, PackId{"x", "../../y"}, PackId{"", kHash}, PackId{"x", ""}})
        EXPECT_FALSE(cache.Store(id, "outside"));
    EXPECT_TRUE(cache.Has(other));
    cache.Remove(now);
    EXPECT_FALSE(cache.Has(now));
    cache.Clear();
    EXPECT_FALSE(cache.Has(other));
}

// A pack server whose next answers a test can spoil.
class PackCallTest : public PlayerFolderTest {
  protected:
    // One attempt; returns its error.
    std::string Fetch(std::uint32_t crc) {
        // One attempt either gives a pack, which is then also in the cache, or an error, and never
        // both. ReceivedBytes counts the whole file even when part or all of it was there before.
        PackCall call(PlayerPackCache(), m_Id, crc, {.url = m_Server.Url()});
        EXPECT_TRUE(WaitForNetwork(20));
        EXPECT_EQ(call.GetPack() != nullptr, call.Error().empty());
        EXPECT_EQ(call.GetPack() != nullptr, PlayerPackCache().Has(m_Id));
        EXPECT_TRUE(!call.GetPack() || call.ReceivedBytes() == m_File.size());
        return call.Error();
    }
    std::string Fetch() { return Fetch(Crc32(m_File)); }

    // Answers from the offset in the Range header, so "bytes=500-" begins at 500, or from 0 when
    // there is none or m_KnowsRanges is off. The offset is noted before the status is chosen, so
    // refused requests count in m_Begins too.
    std::string Serve(const std::string& request) {
        const std::size_t range = request.find("Range: bytes=");
        const std::size_t begin =
            m_KnowsRanges && range != std::string::npos ? std::stoul(request.substr(range + 13)) : 0;
        m_Begins.push_back(begin);
        if (m_Status == 503) return "HTTP/1.1 503 Busy\r\nContent-Length: 4\r\n\r\nbusy";
        if (begin >= m_File.size()) return "HTTP/1.1 416 No\r\nContent-Length: 0\r\n\r\n";
        std::string answer = Loopback::Ok(m_File.substr(begin));
        // Position 9 is where "200 OK" stands after "HTTP/1.1 ".
        if (begin) answer.replace(9, 6, "206 OK");
        // Content-Length still announces the whole rest, so leaving out the last m_Missing bytes
        // looks like a connection that broke.
        return answer.substr(0, answer.size() - m_Missing);
    }

    PackId m_Id{"atlas/ui", kHash};
    // Hash text shrinks badly, which makes this pack longer than the one with "a shorter file"
    // that replaces it in a later test.
    std::string m_File = SmallPack(Sha1("1") + Sha1("2"));
    std::size_t m_Missing = 0;
    int m_Status = 200;
    bool m_KnowsRanges = true;
    std::vector<std::size_t> m_Begins;  // where each answer began
    // Declared last because its threads call Serve, which uses the members above. It is thus
    // destroyed first, and joins its threads while those members still exist.
    Loopback m_Server{[this](const std::string& request) { return Serve(request); }};
};

TEST_F(PackCallTest, DownloadsOnceAndThenReadsTheCache) {
    EXPECT_EQ(Fetch(), "");
    EXPECT_EQ(Fetch(), "");
    EXPECT_THAT(m_Begins, ElementsAre(0));

    PlayerPackCache().Store(m_Id, m_File.substr(1));  // a damaged copy is fetched anew
    EXPECT_EQ(Fetch(), "");
    EXPECT_THAT(m_Begins, ElementsAre(0, 0));

    // So is one that no memory could hold, and what has a folder in its place.
    const std::string path = fmt::format("{}/packs/{}/{}.pack", CacheFolder().Path(), m_Id.name, m_Id.hash);
    std::filesystem::resize_file(path, std::uintmax_t{1} << 42);
    EXPECT_EQ(Fetch(), "");
    std::filesystem::remove(path);
    // The inner folder makes the one in the pack's place non-empty, so removing it takes more than
    // deleting a single entry.
    std::filesystem::create_directories(path + "/inner");
    EXPECT_EQ(Fetch(), "");
    EXPECT_EQ(Fetch(), "");
    // The four requests are the first download, the damaged copy, the huge file and the folder.
    // The last Fetch read the cache.
    EXPECT_EQ(m_Begins.size(), 4u);
}

TEST_F(PackCallTest, GoesOnWithACutDownload) {
    m_Missing = 40;
    EXPECT_NE(Fetch(), "");
    m_Missing = 10;
    EXPECT_NE(Fetch(), "");
    // The body "busy" must not be added to the part already kept. The two equal offsets at the end
    // show that the kept part did not change.
    m_Status = 503;
    EXPECT_EQ(Fetch(), "HTTP status 503");
    m_Status = 200, m_Missing = 0;
    EXPECT_EQ(Fetch(), "");
    EXPECT_THAT(m_Begins, ElementsAre(0, m_File.size() - 40, m_File.size() - 10, m_File.size() - 10));
}

TEST_F(PackCallTest, StartsAgainWhenTheRestDoesNotFit) {
    m_Missing = 40;
    EXPECT_NE(Fetch(), "");
    // The answer is a 200 from byte 0 although a rest was asked for, so it must replace the 40
    // bytes short part and not follow it.
    m_KnowsRanges = false, m_Missing = 0;  // the whole file in place of its rest
    EXPECT_EQ(Fetch(), "");

    PlayerPackCache().Clear();
    // All but one byte is kept, so the next request begins beyond the end of the shorter file and
    // gets a 416. That failure drops the kept part, and the attempt after it starts from 0.
    m_KnowsRanges = true, m_Missing = 1;
    EXPECT_NE(Fetch(), "");
    m_File = SmallPack("a shorter file"), m_Missing = 0;  // replaced on the server meanwhile
    EXPECT_EQ(Fetch(), "HTTP status 416");
    EXPECT_EQ(Fetch(), "");

    PlayerPackCache().Clear();
    m_Missing = 40;
    EXPECT_NE(Fetch(), "");
    // The new file is longer than the kept part, so the server does send a rest. Old beginning and
    // new end together fail the checksum, after which the next attempt starts afresh.
    m_File = SmallPack("another version, with a longer picture"), m_Missing = 0;
    EXPECT_EQ(Fetch(), "damaged asset pack");
    EXPECT_EQ(Fetch(), "");
}

TEST_F(PackCallTest, RefusesAPackThatTheListDoesNotName) {
    EXPECT_EQ(Fetch(Crc32("another file")), "damaged asset pack");
    // Here the checksum is right, as Fetch computes it from m_File, but the bytes are no pack.
    m_File = "<html>Welcome to the hotel</html>";
    EXPECT_EQ(Fetch(), "damaged asset pack");
}

}  // namespace
}  // namespace zel
