/*
 * Builds asset packs as one string and opens them again. WritePack collects the table and the
 * asset bytes apart, joins them and puts mark and checksum in front. Pack::Open takes the bytes
 * over and lets Parse check them before anyone gets the Pack; Read then unpacks single entries on
 * demand. Entries are views into the pack's own bytes, so they are good as long as the Pack lives.
 */
#include "engine/net/pack.h"

#include <zlib.h>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "engine/net/zip.h"

namespace zel {

// The mark, the CRC-32 of all that follows, the pack's name, the table of assets, then their bytes in the same order.
// Numbers are little-endian; a text is its length and its bytes. An asset that is stored in fewer bytes than it has is
// deflated.
namespace {

constexpr std::string_view kMark("ZELPACK\1", 8);
constexpr std::size_t kHeader = kMark.size() + sizeof(std::uint32_t);
constexpr std::uint64_t kBestRatio = 1032;  // deflate can't do better, so a larger claim is false

template <class T>
void PutNumber(std::string& out, T number) {
    for (std::size_t i = 0; i < sizeof(T); ++i) out += static_cast<char>(number >> 8 * i);
}
void PutText(std::string& out, std::string_view text) {
    PutNumber(out, static_cast<std::uint32_t>(text.size()));
    out += text;
}

// Past the end it reads zeros and remembers that it did.
struct Reader {
    std::string_view rest;
    bool is_short = false;

    std::string_view Bytes(std::uint64_t size) {
        // What is left stays untouched, so a smaller read may still succeed afterwards: is_short,
        // not the zeros, tells that the data ran out.
        if (size > rest.size()) return is_short = true, std::string_view();
        const std::string_view bytes = rest.substr(0, size);
        rest.remove_prefix(size);
        return bytes;
    }
    template <class T>
    T Number() {
        T number = 0;
        const std::string_view bytes = Bytes(sizeof(T));
        for (std::size_t i = 0; i < bytes.size(); ++i) number |= T{static_cast<unsigned char>(bytes[i])} << 8 * i;
        return number;
    }
    std::string_view Text() { return Bytes(Number<std::uint32_t>()); }
};

// "atlas/ui_01.png" gives "ui_01". Without a slash npos + 1 is 0, and without a dot npos takes
// everything.
std::string_view Stem(std::string_view path) {
    const std::string_view file = path.substr(path.rfind('/') + 1);
    return file.substr(0, file.rfind('.'));
}

}  // namespace

std::string WritePack(std::string_view name, const std::vector<PackAsset>& assets) {
    std::string table, bytes;
    PutText(table, name);
    PutNumber(table, static_cast<std::uint32_t>(assets.size()));
    for (const PackAsset& asset : assets) {
        // Pictures and sounds hardly shrink: not worth the time at every start.
        const std::string deflated = Deflate(asset.bytes);
        // About a sixteenth must be saved: 1600 bytes are stored deflated from 1499 bytes down.
        // Below 16 bytes the bound is 0 and the asset stays plain. A deflated asset is thus
        // shorter than its size, which is how Read tells the two apart.
        const std::string& stored = deflated.size() < asset.bytes.size() / 16 * 15 ? deflated : asset.bytes;
        PutText(table, Lower(asset.path));
        PutText(table, asset.type);
        PutNumber(table, std::uint64_t{asset.bytes.size()});
        PutNumber(table, std::uint64_t{stored.size()});
        bytes += stored;
    }
    table += bytes;
    std::string pack(kMark);
    PutNumber(pack, Crc32(table));
    return pack += table;
}

std::shared_ptr<const Pack> Pack::Open(std::string bytes) {
    const std::shared_ptr<Pack> pack(new Pack);
    // Before Parse, whose views must point into the string that stays.
    pack->m_Bytes = std::move(bytes);
    if (const char* fault = pack->Parse()) {
        LogError("asset pack \"{}\" of {} bytes refused: {}", pack->m_Name, pack->m_Bytes.size(), fault);
        return nullptr;
    }
    return pack;
}

const char* Pack::Parse() {
    Reader reader{m_Bytes};
    if (reader.Bytes(kMark.size()) != kMark) return "not a pack";
    const auto expected = reader.Number<std::uint32_t>();
    const std::uint32_t actual = Crc32(reader.rest);
    if (reader.is_short || actual != expected) return "damaged";
    // The checksum of the whole file, joined from that of the 12 header bytes and that of the
    // rest, so the rest needn't be read twice.
    m_Crc = static_cast<std::uint32_t>(crc32_combine(Crc32(std::string_view(m_Bytes).substr(0, kHeader)), actual,
                                                     static_cast<z_off_t>(reader.rest.size())));

    m_Name = reader.Text();
    std::vector<std::uint64_t> stored;
    // Stops at the first short read, or a false count could go on for billions of rounds.
    for (auto count = reader.Number<std::uint32_t>(); count > 0 && !reader.is_short; --count) {
        std::string path(reader.Text()), type(reader.Text());
        const auto size = reader.Number<std::uint64_t>();
        stored.push_back(reader.Number<std::uint64_t>());
        // This bounds what Read will allocate: 10 stored bytes may claim up to 11351, since 11351
        // / 1032 is still 10.
        if (stored.back() > size || size / kBestRatio > stored.back()) return "an asset has an impossible size";
        m_Entries.push_back({std::move(path), std::move(type), {}, size});
    }
    for (std::size_t i = 0; i < m_Entries.size(); ++i) m_Entries[i].stored = reader.Bytes(stored[i]);
    return reader.is_short || !reader.rest.empty() ? "its table does not fit its bytes" : nullptr;
}

const Pack::Entry* Pack::Find(std::string_view name, std::string_view type) const {
    const std::string lower = Lower(name);
    const auto First = [&](auto name_of) -> const Entry* {
        for (const Entry& entry : m_Entries)
            if (name_of(entry.path) == lower && (type.empty() || entry.type == type)) return &entry;
        return nullptr;
    };
    const Entry* found = First([](const std::string& path) -> std::string_view { return path; });
    // A full path goes before a file name, even one that stands earlier in the pack.
    return found ? found : First(Stem);
}

std::optional<std::string> Pack::Read(const Entry& entry) const {
    if (entry.stored.size() == entry.size) return std::string(entry.stored);
    std::string bytes(entry.size, '\0');
    // In goes the room, out comes the number of bytes written; fewer than the table says count as
    // a failure.
    uLongf size = entry.size;
    if (uncompress(reinterpret_cast<Bytef*>(bytes.data()), &size, reinterpret_cast<const Bytef*>(entry.stored.data()),
                   entry.stored.size()) == Z_OK &&
        size == entry.size)
        return bytes;
    LogError("asset {} of pack \"{}\" can't be unpacked", entry.path, m_Name);
    return std::nullopt;
}

}  // namespace zel
