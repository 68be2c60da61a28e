/*
 * Decodes a video held in memory with FFmpeg, giving BGRA pictures one by one and its whole sound
 * at once. Open connects the bytes to the demuxer, checks the picture stream, decodes all sound
 * ahead and then goes back to the start; only after that can Read and Seek be used. Sound and
 * pictures share one demuxer, packet and frame, and reading for one stream throws away the packets
 * of the other, which is why they are read in turn and not side by side.
 */
#include "engine/media/video_file.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <cstring>

namespace zel {

namespace {

// These bound the memory: a picture takes at most 4096 * 2304 * 4, about 38 million bytes, and an
// hour of sound 3600 * 32000 * 4, about 461 million.
constexpr int kWidest = 4096, kHighest = 2304, kLongestSound = 3600;  // seconds

// Files come from outside: no lists that lead to other files, and nothing but plain containers.
constexpr const char* kContainers = "mov,mp4,m4a,3gp,3g2,mj2,matroska,webm,ogg,avi,mpeg,mpegts";

template <auto free>
struct Free {
    template <class T>
    void operator()(T* thing) const {
        // FFmpeg's free functions take the address of a pointer and set it to null. Here that is
        // only the deleter's own copy.
        free(&thing);
    }
};
using CodecContext = std::unique_ptr<AVCodecContext, Free<avcodec_free_context>>;
using Frame = std::unique_ptr<AVFrame, Free<av_frame_free>>;
using Packet = std::unique_ptr<AVPacket, Free<av_packet_free>>;

// FFmpeg keeps a pointer to this object for its callbacks, so it must not move once Open has run,
// and `bytes` must stay as they are.
struct Decoder : VideoFile {
    std::string bytes;
    std::int64_t at = 0;
    AVIOContext* io = nullptr;
    AVFormatContext* format = nullptr;
    int stream = -1;
    CodecContext codec;
    SwsContext* scaler = nullptr;
    Packet packet{av_packet_alloc()};
    Frame frame{av_frame_alloc()};
    double start = 0;
    Wave sound;

    ~Decoder() override {
        sws_freeContext(scaler);
        codec.reset();
        // The demuxer goes before the reader it uses. It leaves a reader that it was given alone,
        // so that is freed by hand.
        avformat_close_input(&format);
        // FFmpeg may have replaced the buffer with another, so it is taken from the context and
        // not from what Open allocated.
        if (io) av_freep(&io->buffer);
        avio_context_free(&io);
    }

    static int Take(void* self, std::uint8_t* to, int size) {
        Decoder& file = *static_cast<Decoder*>(self);
        const std::int64_t left = static_cast<std::int64_t>(file.bytes.size()) - file.at;
        const int count = static_cast<int>(std::min<std::int64_t>(size, left));
        // The end has to be told by this code; 0 bytes would not mean the end.
        if (count <= 0) return AVERROR_EOF;
        std::memcpy(to, file.bytes.data() + file.at, static_cast<std::size_t>(count));
        file.at += count;
        return count;
    }
    static std::int64_t Go(void* self, std::int64_t to, int from) {
        Decoder& file = *static_cast<Decoder*>(self);
        const auto size = static_cast<std::int64_t>(file.bytes.size());
        // A question for the size, which must not move the place.
        if (from & AVSEEK_SIZE) return size;
        // The mask drops further flags that FFmpeg may add. With 1000 bytes, -100 from the end is
        // 900. A place outside the bytes is refused and `at` stays, so Take never copies from
        // beyond them.
        const std::int64_t place = to + ((from & 3) == SEEK_CUR ? file.at : (from & 3) == SEEK_END ? size : 0);
        return place < 0 || place > size ? AVERROR(EINVAL) : file.at = place;
    }

    // Returns null when all went well, otherwise the reason. Whatever was made until then is left
    // to the destructor.
    const char* Open() {
        constexpr int kBuffer = 64 << 10;
        io = avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(kBuffer)), kBuffer, 0, this, Take, nullptr, Go);
        format = avformat_alloc_context();
        format->pb = io;
        AVDictionary* options = nullptr;
        av_dict_set(&options, "format_whitelist", kContainers, 0);
        av_dict_set(&options, "protocol_whitelist", "none", 0);
        const int opened = avformat_open_input(&format, nullptr, nullptr, &options);
        // Opening leaves the options it didn't use in the dictionary, so it is freed in either
        // case.
        av_dict_free(&options);
        if (opened < 0 || avformat_find_stream_info(format, nullptr) < 0) return "this is no video file";
        stream = av_find_best_stream(format, AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0);
        codec = CodecOf(stream);
        if (!codec) return "nothing here reads its pictures";
        if (codec->width < 1 || codec->height < 1 || codec->width > kWidest || codec->height > kHighest)
            return "its pictures are too large";
        ReadSound();
        // Some files don't begin at 0. The offset is in microseconds, 1400000 being 1.4 seconds;
        // Read subtracts it and Seek adds it again.
        if (format->start_time != AV_NOPTS_VALUE) start = static_cast<double>(format->start_time) / AV_TIME_BASE;
        // ReadSound has used up the packets, so the pictures need a fresh start.
        Seek(0);
        return nullptr;
    }

    // Empty when there is no such stream, no decoder for it, or it won't open; the callers treat
    // these alike.
    CodecContext CodecOf(int index) const {
        if (index < 0) return {};
        const AVCodecParameters* parameters = format->streams[index]->codecpar;
        const AVCodec* known = avcodec_find_decoder(parameters->codec_id);
        CodecContext made(known ? avcodec_alloc_context3(known) : nullptr);
        if (!made || avcodec_parameters_to_context(made.get(), parameters) < 0) return {};
        // 0 lets FFmpeg choose the number of threads; it has to be set before the codec is opened.
        made->thread_count = 0;
        return avcodec_open2(made.get(), known, nullptr) < 0 ? CodecContext() : std::move(made);
    }

    // The next frame of a stream; false at the end, and where the file is broken.
    bool Next(AVCodecContext& decoder, int index) {
        for (;;) {
            const int got = avcodec_receive_frame(&decoder, frame.get());
            if (got != AVERROR(EAGAIN)) return got >= 0;
            const int read = av_read_frame(format, packet.get());
            if (read < 0)
                avcodec_send_packet(&decoder, nullptr);
            else if (packet->stream_index == index)
                avcodec_send_packet(&decoder, packet.get());
            av_packet_unref(packet.get());
        }
    }

    void ReadSound() {
        const int index = av_find_best_stream(format, AVMEDIA_TYPE_AUDIO, -1, -1, nullptr, 0);
        const CodecContext decoder = CodecOf(index);
        // A video without readable sound is no failure; its sound just has length 0.
        if (!decoder) return;
        AVChannelLayout stereo;
        av_channel_layout_default(&stereo, 2);
        SwrContext* converter = nullptr;
        swr_alloc_set_opts2(&converter, &stereo, AV_SAMPLE_FMT_S16, kSoundRate, &decoder->ch_layout,
                            decoder->sample_fmt, decoder->sample_rate, 0, nullptr);
        sound.channels = 2;
        const auto take = [&](const std::uint8_t** samples, int count) {
            // An upper bound: the samples grow by that much and are cut back to what was really
            // made, or to nothing after an error.
            const int room = swr_get_out_samples(converter, count);
            if (room <= 0) return;
            const std::size_t old = sound.samples.size();
            sound.samples.resize(old + 2 * static_cast<std::size_t>(room));
            auto* to = reinterpret_cast<std::uint8_t*>(sound.samples.data() + old);
            const int made = std::max(swr_convert(converter, &to, room, samples, count), 0);
            sound.samples.resize(old + 2 * static_cast<std::size_t>(made));
        };
        if (converter && swr_init(converter) >= 0) {
            while (sound.samples.size() < std::size_t{2} * kSoundRate * kLongestSound && Next(*decoder, index))
                take(const_cast<const std::uint8_t**>(frame->extended_data), frame->nb_samples);
            // Without new input the converter gives out what it still held back while changing the
            // rate.
            take(nullptr, 0);
        }
        swr_free(&converter);
        sound.length = static_cast<int>(sound.samples.size() / 2);
    }

    int Width() const override { return codec->width; }
    int Height() const override { return codec->height; }
    const Wave& Sound() const override { return sound; }

    bool Read(Pixels& picture, double& seconds) override {
        if (!Next(*codec, stream)) return false;
        if (frame->width != codec->width || frame->height != codec->height) return false;
        // Keeps the scaler while size and format stay the same, otherwise frees it and makes
        // another, so the result must replace the old pointer.
        scaler =
            sws_getCachedContext(scaler, frame->width, frame->height, static_cast<AVPixelFormat>(frame->format),
                                 frame->width, frame->height, AV_PIX_FMT_BGRA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!scaler) return false;
        if (picture.width != frame->width || picture.height != frame->height)
            picture = Pixels(frame->width, frame->height);
        std::uint8_t* rows[] = {reinterpret_cast<std::uint8_t*>(picture.argb.data())};
        const int pitch[] = {4 * frame->width};
        sws_scale(scaler, frame->data, frame->linesize, 0, frame->height, rows, pitch);
        const std::int64_t time = frame->best_effort_timestamp;
        // A frame without a time leaves `seconds` as it was. A time of 216000 in units of 1/90000
        // is 2.4, and with a start of 1.4 the picture belongs to second 1.
        if (time != AV_NOPTS_VALUE)
            seconds = static_cast<double>(time) * av_q2d(format->streams[stream]->time_base) - start;
        return true;
    }

    void Seek(double seconds) override {
        // Lands on a key frame at or before the place, so the next pictures may be earlier than
        // asked for; their seconds tell.
        av_seek_frame(format, -1, static_cast<std::int64_t>((seconds + start) * AV_TIME_BASE), AVSEEK_FLAG_BACKWARD);
        // Drops frames from before the jump, and lets a decoder that had reached the end take
        // packets again.
        avcodec_flush_buffers(codec.get());
    }
};

}  // namespace

// The caller owns the result. It is null when the video can't be opened, with the reason in
// `failure`, which is emptied otherwise. The log level is set for the whole process.
extern "C" VideoFile* OpenVideoFile(std::string bytes, std::string& failure) {
    av_log_set_level(AV_LOG_QUIET);
    auto decoder = std::make_unique<Decoder>();
    decoder->bytes = std::move(bytes);
    const char* trouble = decoder->Open();
    failure = trouble ? trouble : "";
    return trouble ? nullptr : decoder.release();
}

}  // namespace zel
