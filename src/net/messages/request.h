// Messages to the game server. Each carries one or more actions; the server answers every action under its key.
#pragma once

#include "engine/record/json.h"

namespace zel {

// Data of an action, in the order that its hash is made in.
using Texts = Dictionary<std::string, std::string>;

struct JsonReqChunk {
    std::string url;   // controller, "/" and action; the letter case counts
    std::string data;  // JSON; empty when the action has none
    std::string hash;  // of the data, with a salt that only the game and its server know

    explicit JsonReqChunk(std::string action) : url(std::move(action)) {}
    JsonReqChunk(std::string action, const Texts& texts) : url(std::move(action)) { SetData(texts); }

    void SetData(const Texts& texts);
    template <class Record>
    void SetData(const Record& record) {
        SetJson(ToJson(record));
    }
    void SetJson(std::string json, bool hashed = true);  // an object
    void BuildHash(const Texts& texts);
};

class JsonReqBase {
  public:
    // Chunks by key; one that is not filled is sent as null.
    Dictionary<std::string, std::optional<JsonReqChunk>> chunks;

    void Add(const std::string& key, JsonReqChunk chunk) { chunks.Add(key, std::move(chunk)); }
    void AddNothing(const std::string& key) { chunks.Add(key, std::nullopt); }

    // The whole message; "common" stands last.
    std::string ToJson() const;
};

// How values are written in texts.
inline std::string Compact(DateTime date) { return date.Text("yyyyMMddHHmmss"); }
template <class T>
std::string AsText(const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return value;
    else if constexpr (std::is_same_v<T, bool>)
        return value ? "1" : "0";
    else if constexpr (std::is_same_v<T, DateTime>)
        return Compact(value);
    else if constexpr (std::is_floating_point_v<T>)
        return fmt::format("{:.7g}", value);
    else
        return ToJson(value);  // digits for numbers and enumerations
}
void AddList(Texts& texts, const std::string& name, const std::vector<int>& values);  // name[0], name[1] …
void AddList(Texts& texts, const std::string& name, const std::vector<std::string>& values);

// The version and platform that every message tells.
Texts VersionTexts();

// What the server answers instead, when it refuses.
struct EntityAppErrorInfo {
    RECORD(EntityAppErrorInfo)
    std::string code, message, exception;
};
struct JsonResChunkAppErrorInfo {
    RECORD(JsonResChunkAppErrorInfo)
    EntityAppErrorInfo error;
};

}  // namespace zel
