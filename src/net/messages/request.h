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
        data = ToJson(record);
        Texts texts;
        if (ReadJson(data, texts)) BuildHash(texts);
    }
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
inline std::string Flag(bool value) { return value ? "1" : "0"; }
inline std::string Compact(DateTime date) { return date.Text("yyyyMMddHHmmss"); }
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
