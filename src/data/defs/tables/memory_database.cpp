/*
 * Writes a MemoryDatabase as one MessagePack image and reads it back. Image and Open walk the same
 * tuple of tables alongside kNames: a map from table name to an array of records, each a map of Id
 * and the row's columns. PackWriter and PackReader know the byte format, and WithColumn gives them
 * each column in its real type. Open accepts only the names, order and column counts that Image
 * writes, so a change to a row or to kNames makes older images unreadable.
 */
#include "data/defs/tables/memory_database.h"

namespace zel {

namespace {

// In the order of the database's tables.
constexpr const char* kNames[] = {"BigBossParam",  "AttackNmlEmParam",  "DefenceNmlEmParam", "EmMedicParam",
                                  "EmMimicParam",  "High_Em_tbl",       "NmlEmParam",        "NoTypeNmlEmParam",
                                  "Spb_Param_Tbl", "SpecialNmlEmParam", "TechNmlEmParam"};

// "_drop_item_01": DropItem01.
std::string PropertyName(std::string_view column) {
    std::string name;
    // Underscores are dropped and the character after one is raised, which leaves digits alone.
    // These names are part of the image, and Open compares them.
    for (std::size_t i = 0; i < column.size(); ++i)
        if (column[i] != '_')
            name += i > 0 && column[i - 1] == '_' ? static_cast<char>(std::toupper(column[i])) : column[i];
    return name;
}

class PackWriter {
  public:
    // Sizes below 16 fit in the first byte: a map of 3 begins with 0x83.
    void Map(std::size_t size) { Head(size, 0x80, 16, 0xde, 0xdf); }
    void Array(std::size_t size) { Head(size, 0x90, 16, 0xdc, 0xdd); }
    void Value(const std::string& text) {
        // Only texts have a form with a one-byte size, for 32 to 255 characters, so it is handled
        // here and not in Head.
        if (text.size() >= 32 && text.size() < 256)
            Bytes(std::uint8_t{0xd9}), Bytes(static_cast<std::uint8_t>(text.size()));
        else
            Head(text.size(), 0xa0, 32, 0xda, 0xdb);
        m_Out += text;
    }
    void Value(int value) {
        // These values are their own single byte, -1 being 0xff. All others take five: 300 is d2
        // 00 00 01 2c.
        if (value >= -32 && value < 128)
            Bytes(static_cast<std::uint8_t>(value));
        else
            Bytes(std::uint8_t{0xd2}), Bytes(static_cast<std::uint32_t>(value));
    }
    void Value(float value) { Bytes(std::uint8_t{0xca}), Bytes(std::bit_cast<std::uint32_t>(value)); }
    void Value(double value) { Bytes(std::uint8_t{0xcb}), Bytes(std::bit_cast<std::uint64_t>(value)); }
    template <class T>
    void Value(const List<T>& list) {
        Array(list.size());
        for (const T& each : list) Value(each);
    }
    // Moves the image out, so it is the last call on a writer.
    std::string Take() { return std::move(m_Out); }

  private:
    // Small sizes stand in the first byte.
    void Head(std::size_t size, int small, std::size_t limit, std::uint8_t medium, std::uint8_t large) {
        if (size < limit)
            Bytes(static_cast<std::uint8_t>(small | static_cast<int>(size)));
        else if (size < 65536)
            Bytes(medium), Bytes(static_cast<std::uint16_t>(size));
        else
            Bytes(large), Bytes(static_cast<std::uint32_t>(size));
    }
    template <class T>
    void Bytes(T value) {
        // Highest byte first, as MessagePack demands, whatever the byte order of the machine.
        for (std::size_t i = sizeof(T); i-- > 0;) m_Out += static_cast<char>(value >> 8 * i & 255);
    }
    std::string m_Out;
};

// Failure is remembered instead of thrown: after Fail, reading may go on with zeros, and callers
// ask Good before trusting a result or repeating a loop.
class PackReader {
  public:
    explicit PackReader(std::string_view image) : m_Rest(image) {}

    std::size_t Map() { return Head(0x80, 16, 0xde, 0xdf); }
    std::size_t Array() { return Head(0x90, 16, 0xdc, 0xdd); }
    void Value(std::string& text) {
        // Looks at the byte without taking it, because Head has to read it itself in the other
        // forms.
        const bool byte = !m_Rest.empty() && static_cast<std::uint8_t>(m_Rest[0]) == 0xd9;
        if (byte) m_Rest.remove_prefix(1);
        const std::size_t size = byte ? Bytes<std::uint8_t>() : Head(0xa0, 32, 0xda, 0xdb);
        // Checked before the text is taken, so a size beyond the end of the image fails instead of
        // giving a shortened text.
        if (size > m_Rest.size()) return Fail();
        text = m_Rest.substr(0, size);
        m_Rest.remove_prefix(size);
    }
    template <class T>
    requires std::is_arithmetic_v<T>
    void Value(T& value) {
        const int head = Bytes<std::uint8_t>();
        // The single-byte numbers: 0x05 is 5, and 0xff becomes -1 through the signed cast. Of the
        // longer forms only the three that PackWriter uses are accepted.
        if (head < 0x80 || head >= 0xe0)
            value = static_cast<T>(static_cast<std::int8_t>(head));
        else if (head == 0xd2)
            value = static_cast<T>(static_cast<std::int32_t>(Bytes<std::uint32_t>()));
        else if (head == 0xca)
            value = static_cast<T>(std::bit_cast<float>(Bytes<std::uint32_t>()));
        else if (head == 0xcb)
            value = static_cast<T>(std::bit_cast<double>(Bytes<std::uint64_t>()));
        else
            Fail();
    }
    template <class T>
    void Value(List<T>& list) {
        // The count comes from the image and may be far too large; the loop ends at the first
        // element that can't be read, and no room is set aside beforehand.
        for (std::size_t left = Array(); left > 0 && m_Good; --left) Value(list.emplace_back());
    }
    void Fail() { m_Good = false; }
    bool Good() const { return m_Good; }
    bool AtEnd() const { return m_Rest.empty(); }

  private:
    std::size_t Head(int small, std::size_t limit, int medium, int large) {
        const int head = Bytes<std::uint8_t>();
        if (head >= small && head < small + static_cast<int>(limit)) return static_cast<std::size_t>(head - small);
        if (head == medium) return Bytes<std::uint16_t>();
        if (head == large) return Bytes<std::uint32_t>();
        Fail();
        return 0;
    }
    template <class T>
    T Bytes() {
        T value = 0;
        // Too few bytes: nothing is taken and the result is 0.
        if (m_Rest.size() < sizeof(T)) return Fail(), value;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            value = static_cast<T>(static_cast<std::uint64_t>(value) << 8 | static_cast<std::uint8_t>(m_Rest[i]));
        m_Rest.remove_prefix(sizeof(T));
        return value;
    }
    std::string_view m_Rest;
    bool m_Good = true;
};

// Calls with(value) for a column of any of the kinds that rows have.
template <class Row, class With>
void WithColumn(const TypeInfo::Key& key, Row* row, const With& with) {
    // The argument is there only for its type. A const row yields const values, so Image and Open
    // can share this.
    const auto as = [&]<class T>(T) {
        using Value = std::conditional_t<std::is_const_v<Row>, const T, T>;
        using Byte = std::conditional_t<std::is_const_v<Row>, const std::byte, std::byte>;
        // The address of the operations tells the type of the column. For a type not tried below,
        // with isn't called: Image would write a name without its value, so a new kind of column
        // needs a line here.
        if (key.ops == &OpsOf<T>()) with(*reinterpret_cast<Value*>(reinterpret_cast<Byte*>(row) + key.offset));
    };
    as(int());
    as(float());
    as(List<float>());
    as(List<double>());
}

}  // namespace

std::string MemoryDatabase::Image() const {
    PackWriter out;
    out.Map(std::size(kNames));
    const auto write = [&](const char* name, const auto& table) {
        out.Value(std::string(name));
        out.Array(table.All().size());
        for (const auto& record : table.All()) {
            const auto& keys = record.param.StaticType().keys;
            // One more than the columns, for Id.
            out.Map(keys.size() + 1);
            out.Value(std::string("Id"));
            out.Value(record.Id);
            for (const TypeInfo::Key& key : keys) {
                out.Value(PropertyName(key.name));
                WithColumn(key, &record.param, [&](const auto& value) { out.Value(value); });
            }
        }
    };
    // The comma fold runs from left to right, so i pairs each table with its name. kNames must
    // therefore have as many entries as m_Tables, in the same order.
    std::apply([&, i = 0](const auto&... tables) mutable { (write(kNames[i++], tables), ...); }, m_Tables);
    return out.Take();
}

std::optional<MemoryDatabase> MemoryDatabase::Open(std::string_view image) {
    MemoryDatabase database;
    PackReader in(image);
    std::string name;
    const auto read = [&](const char* expected, auto& table) {
        in.Value(name);
        if (name != expected) in.Fail();
        // After a wrong name no count is read, and a failure inside a record ends the loop.
        for (std::size_t left = in.Good() ? in.Array() : 0; left > 0 && in.Good(); --left) {
            typename std::decay_t<decltype(table)>::Record record;
            const auto& keys = record.param.StaticType().keys;
            if (in.Map() != keys.size() + 1) in.Fail();
            in.Value(name);
            in.Value(record.Id);
            for (const TypeInfo::Key& key : keys) {
                in.Value(name);
                // Columns must come in the order of the row's fields; a renamed or moved one fails
                // the whole image.
                if (name != PropertyName(key.name)) in.Fail();
                WithColumn(key, &record.param, [&](auto& value) { in.Value(value); });
            }
            // A record that failed halfway can get in here, but then the database is thrown away
            // at the end.
            table.Add(std::move(record));
        }
    };
    if (in.Map() != std::size(kNames)) in.Fail();
    std::apply([&, i = 0](auto&... tables) mutable { (read(kNames[i++], tables), ...); }, database.m_Tables);
    // Bytes left over after the last table count as failure too. The caller gets a complete
    // database or nothing.
    return in.Good() && in.AtEnd() ? std::optional(std::move(database)) : std::nullopt;
}

}  // namespace zel
