// Commands as rows. Most differ only in names:
//
//   using JsonReqGetTeam = Command<"getTeam", "Teams/getTeam", Arg<"team_id">>;
//   ANSWER(JsonResGetTeam, Ptr<EntityTeam>, getTeam)
//
//   Sys::Net()->CreateGameRequest(JsonReqGetTeam("T1")) …  Sys::Net()->ParseJSON<JsonResGetTeam>()->getTeam
//
// A row has the key of the chunk, the action, and the data; the data are the arguments, in that order.
#pragma once

#include "net/messages/request.h"

namespace zel {

template <std::size_t N>
struct Literal {
    char text[N];
    consteval Literal(const char (&value)[N]) { std::copy_n(value, N, text); }
};

// An argument and its key in the data. What needs a form of its own is a struct with the same members.
template <Literal kKey, class T = std::string>
struct Arg {
    using Type = T;
    static void Put(Texts& texts, const T& value) {
        if constexpr (std::is_same_v<T, List<int>> || std::is_same_v<T, List<std::string>>)
            AddList(texts, kKey.text, value);
        else
            texts.Add(kKey.text, AsText(value));
    }
    static void Write(JsonWriter& out, const T& value) {
        out.Key(kKey.text);
        Codec<T>::Write(out, value);
    }
};

// How the data are sent: as texts, or as a record with numbers, flags and lists.
enum class DataForm : std::uint8_t { Texts, Record, RecordWithoutHash };

template <DataForm kForm, Literal kChunk, Literal kAction, class... Args>
struct CommandIn : JsonReqBase {
    explicit(sizeof...(Args) == 1) CommandIn(const typename Args::Type&... values) {
        JsonReqChunk chunk(kAction.text);
        if constexpr (sizeof...(Args) > 0 && kForm == DataForm::Texts) {
            Texts texts;
            (Args::Put(texts, values), ...);
            chunk.SetData(texts);
        } else if constexpr (sizeof...(Args) > 0) {
            JsonWriter out;
            out.BeginObject();
            (Args::Write(out, values), ...);
            out.EndObject();
            chunk.SetJson(out.Take(), kForm == DataForm::Record);
        }
        Add(kChunk.text, std::move(chunk));
    }
};
template <Literal kChunk, Literal kAction, class... Args>
using Command = CommandIn<DataForm::Texts, kChunk, kAction, Args...>;
template <Literal kChunk, Literal kAction, class... Args>
using RecordCommand = CommandIn<DataForm::Record, kChunk, kAction, Args...>;
template <Literal kChunk, Literal kAction, class... Args>
using UnhashedCommand = CommandIn<DataForm::RecordWithoutHash, kChunk, kAction, Args...>;

// The data are a record that there is anyway.
template <Literal kChunk, Literal kAction, class Record>
struct SendRecord : JsonReqBase {
    explicit SendRecord(const Record& record) {
        JsonReqChunk chunk(kAction.text);
        chunk.SetData(record);
        Add(kChunk.text, std::move(chunk));
    }
};

// An answer of one chunk. It is described only where it is read.
#define ANSWER(T, Type, chunk)                                                                  \
    struct T {                                                                                  \
        Type chunk{};                                                                           \
        template <class Self = T>                                                               \
        static const ::zel::TypeInfo& StaticType() {                                            \
            static const ::zel::TypeInfo type =                                                 \
                ::zel::Describe<Self>(#T, {::zel::DescribeMember<Self>(#chunk, &Self::chunk)}); \
            return type;                                                                        \
        }                                                                                       \
    };

}  // namespace zel
