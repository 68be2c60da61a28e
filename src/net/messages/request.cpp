/*
 * Turns texts or records into hashed chunks and writes the chunks as one JSON message. Texts keep
 * their order from the caller through to the hash, so reordering them changes it.
 */
#include "net/messages/request.h"

#include "data/defs/nimbrel_def.h"
#include "data/defs/settings.h"
#include "engine/net/hash.h"

namespace zel {

FIELDS(EntityAppErrorInfo, code, message, exception)
FIELDS(JsonResChunkAppErrorInfo, error)

void JsonReqChunk::SetData(const Texts& texts) {
    data = ToJson(texts);
    BuildHash(texts);
}

void JsonReqChunk::SetJson(std::string json, bool hashed) {
    data = std::move(json);
    Texts texts;
    // Without hashing, or when the JSON cannot be read as texts, the hash keeps its former value.
    if (hashed && ReadJson(data, texts)) BuildHash(texts);
}

void JsonReqChunk::BuildHash(const Texts& texts) {
    std::string text;
    // Texts a=1 and b=2 give "a=1&b=2", with nothing escaped; the salt follows directly.
    for (const auto& [key, value] : texts) text += (text.empty() ? "" : "&") + key + "=" + value;
    hash = Base64(Hex(Md5(text + Settings::Get().SecureSalt)));
}

std::string JsonReqBase::ToJson() const {
    JsonWriter out;
    out.BeginObject();
    const auto write = [&](const std::string& key, const std::optional<JsonReqChunk>& chunk) {
        out.Key(key);
        if (!chunk) return out.Null();
        const auto text = [&](const char* name, const std::string& value, bool json) {
            out.Key(name);
            // Empty parts are sent as null. Data is already JSON and goes in raw, as quoting would
            // turn the object into a string.
            if (value.empty())
                out.Null();
            else if (json)
                out.Out() += value;
            else
                out.Text(value);
        };
        out.BeginObject();
        text("url", chunk->url, false);
        text("data", chunk->data, true);
        text("hash", chunk->hash, false);
        out.EndObject();
    };
    for (const auto& [key, chunk] : chunks) write(key, chunk);
    // Made anew for each message and never stored in chunks.
    write("common", JsonReqChunk("games/common", VersionTexts()));
    out.EndObject();
    return out.Take();
}

void AddList(Texts& texts, const std::string& name, const std::vector<int>& values) {
    // An empty list leaves no trace in the texts.
    for (std::size_t i = 0; i < values.size(); ++i)
        texts.Add(fmt::format("{}[{}]", name, i), std::to_string(values[i]));
}
void AddList(Texts& texts, const std::string& name, const std::vector<std::string>& values) {
    for (std::size_t i = 0; i < values.size(); ++i) texts.Add(fmt::format("{}[{}]", name, i), values[i]);
}

Texts VersionTexts() { return {{"version", Settings::Get().version}, {"platform", NimbrelDef::GetPlatform()}}; }

}  // namespace zel
