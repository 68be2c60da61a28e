#include "engine/net/zip.h"

#include <zlib.h>

#include "engine/base/checked.h"

namespace zel {

std::string Deflate(std::string_view bytes) {
    // What it works with is large, and hundreds of small files follow one another.
    struct Stream : z_stream {
        Stream() : z_stream() {
            if (deflateInit(this, Z_DEFAULT_COMPRESSION) != Z_OK) throw Error("out of memory while deflating");
        }
        ~Stream() { deflateEnd(this); }
    };
    thread_local Stream stream;
    deflateReset(&stream);
    std::string result(compressBound(bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw Error("too much to deflate");
    result.resize(stream.total_out);
    return result;
}

std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit) {
    z_stream stream{};
    if (inflateInit(&stream) != Z_OK) throw Error("out of memory while inflating");
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());

    std::string result;
    int state = Z_OK;
    while (state == Z_OK) {
        if (stream.avail_out == 0) {
            // One byte above the limit tells data that just fit from data that go on.
            const std::size_t size = result.size();
            if (size > limit) return std::nullopt;
            result.resize(std::min(std::max({2 * size, 4 * bytes.size(), std::size_t{64}}), limit + 1));
            stream.next_out = reinterpret_cast<Bytef*>(&result[size]);
            stream.avail_out = static_cast<uInt>(result.size() - size);
        }
        state = inflate(&stream, Z_NO_FLUSH);
    }
    if (state != Z_STREAM_END || stream.total_out > limit) return std::nullopt;
    result.resize(stream.total_out);
    return result;
}

}  // namespace zel
