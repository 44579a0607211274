/*
 * Writes, reads, converts and joins films with FFmpeg, behind the FilmLibrary interface. Writer
 * encodes pictures as H.264 into an MP4 made of parts, and Reader decodes a film picture by
 * picture. Convert and Join copy the encoded pictures as they are, into an AVI or into an MP4 with
 * a sound track. FFmpeg's objects are held by smart pointers, and results that matter go through
 * Check, which throws, so a function can be left at any step without freeing by hand.
 */
#include "Mediora/Film.h"
#include <QDateTime>
#include <QFileInfo>
#include <QtEndian>
#include <functional>
#include <limits>
#include <stdexcept>
#include <system_error>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavcodec/bsf.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace Mediora {
namespace {

// FFmpeg's free functions take the address of a pointer and set it to null; here that is only the
// local copy. With the function as a template argument, the smart pointer needs no room for it.
template <class T, void (*free)(T**)> struct Free {
    void operator()(T* object) const { free(&object); }
};
using Packet = std::unique_ptr<AVPacket, Free<AVPacket, av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Free<AVFrame, av_frame_free>>;
using Codec = std::unique_ptr<AVCodecContext, Free<AVCodecContext, avcodec_free_context>>;
using Filter = std::unique_ptr<AVBSFContext, Free<AVBSFContext, av_bsf_free>>;
using Input = std::unique_ptr<AVFormatContext, Free<AVFormatContext, avformat_close_input>>;
struct CloseOutput {
    void operator()(AVFormatContext* file) const
    {
        // avformat_free_context doesn't close the file, so this comes first. It does nothing when
        // Close or Rest has closed the file already.
        avio_closep(&file->pb);
        avformat_free_context(file);
    }
};
using Output = std::unique_ptr<AVFormatContext, CloseOutput>;
struct FreeScaler {
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using Scaler = std::unique_ptr<SwsContext, FreeScaler>;

// Passes on results that aren't negative, so a call can be wrapped where its value is used. FFmpeg
// gives errors of the system as negative errno values: a full disk is -28 on Linux and becomes a
// system_error with code 28. Its own errors lie far below -4096 and are thrown with their text.
int Check(int result)
{
    if (result >= 0) return result;
    if (result > -4096) throw std::system_error(AVUNERROR(result), std::generic_category()); // others are of the films
    char reason[AV_ERROR_MAX_STRING_SIZE];
    throw std::runtime_error(av_make_error_string(reason, sizeof reason, result));
}
template <class T> T* Check(T* object) { return object ? object : throw std::runtime_error("out of memory"); }
// These two results are the normal end of a loop, so they don't throw; other errors do, in Check.
// A caller can't tell from false which of the two it was.
bool HasMore(int result) // false: nothing until more is put in, or nothing at all
{
    return result != AVERROR(EAGAIN) && result != AVERROR_EOF && Check(result) >= 0;
}

// The level holds for the whole process. It is set wherever a file is opened, since no other setup
// is needed before.
void KeepQuiet() { av_log_set_level(AV_LOG_QUIET); } // what fails is thrown with its reason

Output CreateFile(const std::string& path, const char* format)
{
    KeepQuiet();
    AVFormatContext* file = nullptr;
    Check(avformat_alloc_output_context2(&file, nullptr, format, path.c_str()));
    // The output owns the context before the file is opened, so that it is freed if opening fails.
    Output output(file);
    Check(avio_open(&file->pb, path.c_str(), AVIO_FLAG_WRITE));
    return output;
}

struct Source { // a file and the film in it, or the sound
    explicit Source(const std::string& path, AVMediaType type = AVMEDIA_TYPE_VIDEO)
    {
        KeepQuiet();
        AVFormatContext* opened = nullptr;
        Check(avformat_open_input(&opened, path.c_str(), nullptr, nullptr));
        // Taken over only after success, since FFmpeg frees the context itself when opening fails.
        file.reset(opened);
        Check(avformat_find_stream_info(opened, nullptr));
        // Throws if the file has no stream of this type. The stream belongs to the file and lives
        // as long as it does.
        stream = opened->streams[Check(av_find_best_stream(opened, type, -1, -1, nullptr, 0))];
    }
    // Gives the next packet of the chosen stream and skips those of others. What the packet held
    // before is released first, so callers can pass the same one each time.
    bool Read(AVPacket* packet) const
    {
        do {
            av_packet_unref(packet);
            if (!HasMore(av_read_frame(file.get(), packet))) return false;
        } while (packet->stream_index != stream->index);
        return true;
    }
    // Rounds to the nearest second: 2600000 microseconds plus 500000 make 3100000, divided by
    // 1000000 gives 3. An unknown length is a negative number in FFmpeg and counts as 0.
    int64_t GetSeconds() const { return (std::max<int64_t>(file->duration, 0) + AV_TIME_BASE / 2) / AV_TIME_BASE; }
    Input file;
    AVStream* stream;
};

// The head of a film that was written in parts knows none of them, but players and folders read its length there.
void TellLength(const char* path, quint32 milliseconds)
{
    QFile film(path);
    const int head = film.open(QFile::ReadWrite) ? film.peek(200).indexOf("mvhd") : -1;
    // From the letters "mvhd" on there are 4 bytes of name, 4 of version and flags, 4 each for the
    // times of creation and change, and 4 of time scale. After these 20 comes the length, in 4
    // bytes with the highest first. This holds for version 0 of the box.
    if (head < 0 || !film.seek(head + 20)) return;
    const quint32 length = qToBigEndian(milliseconds);
    film.write(reinterpret_cast<const char*>(&length), sizeof length);
}

// The constructor writes the head of the file, Add appends pictures and Close completes the film.
// In between, Rest may let go of the file; the next Encode opens it again. A writer destroyed
// without Close leaves a film that ends after its last whole part.
class Writer final : public FilmWriter {
public:
    Writer(const std::string& path, QSize size, int64_t begin, const FilmRate& rate) : m_file(CreateFile(path, "mp4"))
    {
        const AVCodec* const h264 = Check(avcodec_find_encoder(AV_CODEC_ID_H264));
        m_codec.reset(Check(avcodec_alloc_context3(h264)));
        m_codec->width = m_picture->width = size.width();
        m_codec->height = m_picture->height = size.height();
        m_codec->pix_fmt = AV_PIX_FMT_YUV420P;
        m_picture->format = AV_PIX_FMT_YUV420P;
        // Times are in milliseconds, so Add can use its argument as it is.
        m_codec->time_base = {1, 1000};
        m_codec->framerate = {rate.pictures, 1};
        m_codec->gop_size = 50;
        m_codec->thread_count = 1; // a film must not slow down the pictures that are shown
        // MP4 keeps the parameters of the codec in its head, not among the pictures.
        m_codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        av_opt_set(m_codec->priv_data, "preset", "ultrafast", 0);
        av_opt_set(m_codec->priv_data, "tune", "zerolatency", 0); // each picture is written as it comes
        if (rate.bytes) {
            // Equal lowest and highest rates keep the stream constant. 250000 bytes a second give
            // 2000000 bits, and the same number as buffer size allows for one second.
            m_codec->bit_rate = m_codec->rc_min_rate = m_codec->rc_max_rate = int64_t(rate.bytes) * 8;
            m_codec->rc_buffer_size = int(m_codec->bit_rate);
            m_codec->qmin = 28;                                  // finer pictures would only take longer
            av_opt_set(m_codec->priv_data, "nal-hrd", "cbr", 0); // fills up what they leave
        }
        Check(avcodec_open2(m_codec.get(), h264, nullptr));
        Check(av_frame_get_buffer(m_picture.get(), 0));
        m_scaler.reset(Check(sws_getContext(size.width(), size.height(), AV_PIX_FMT_BGRA, size.width(), size.height(),
            m_codec->pix_fmt, SWS_POINT, nullptr, nullptr, nullptr)));

        m_stream = Check(avformat_new_stream(m_file.get(), nullptr));
        // Only a wish: writing the header may choose another time base, so Encode converts the
        // times.
        m_stream->time_base = m_codec->time_base;
        Check(avcodec_parameters_from_context(m_stream->codecpar, m_codec.get()));
        // Reader takes the begin of the film from this entry.
        const QByteArray time = QDateTime::fromSecsSinceEpoch(begin, Qt::UTC).toString(Qt::ISODate).toUtf8();
        av_dict_set(&m_file->metadata, "creation_time", time, 0);
        // In parts of two seconds, which can be read as soon as they are written: a film outlives its writer. They
        // don't wait for a whole picture, which comes late when pictures are few.
        av_opt_set(m_file->priv_data, "movflags", "empty_moov+default_base_moof", 0);
        av_opt_set_int(m_file->priv_data, "frag_duration", 2 * AV_TIME_BASE, 0);
        m_file->flags |= AVFMT_FLAG_FLUSH_PACKETS;
        Check(avformat_write_header(m_file.get(), nullptr));
        // From here on the head counts as whole, so cutting the file never goes below it.
        m_whole = avio_tell(m_file->pb);
    }
    ~Writer() override
    {
        // Nothing is open after Close or Rest, and such a file is left as it is. Otherwise it is
        // closed before it is cut, because closing still writes what is buffered.
        if (!m_file->pb) return;
        avio_closep(&m_file->pb);
        QFile::resize(m_file->url, m_whole); // no player opens a film that ends within the head of a part
    }

    void Add(const QImage& picture, int64_t milliseconds) override
    {
        // This format lies in memory as blue, green, red and a spare byte on little-endian
        // machines, which is the BGRA the scaler was made for. The picture must have the size
        // given to the constructor, as the scaler only changes the kind of pixels.
        const QImage pixels = picture.convertToFormat(QImage::Format_RGB32);
        const uint8_t* const lines[] = {pixels.constBits()};
        const int lengths[] = {pixels.bytesPerLine()};
        // The encoder may still hold the last picture; then this provides another buffer instead
        // of writing over it.
        Check(av_frame_make_writable(m_picture.get()));
        sws_scale(m_scaler.get(), lines, lengths, 0, pixels.height(), m_picture->data, m_picture->linesize);
        m_picture->pts = milliseconds;
        Encode(m_picture.get());
    }

    // Closes only the file. The encoder and the state of the film stay, so Add can go on later.
    void Rest() override { avio_closep(&m_file->pb); }

    void Close() override
    {
        // The encoder gives out what it still holds, and the trailer then writes the last part.
        // The file must be closed before TellLength, which opens it on its own.
        Encode(nullptr);
        Check(av_write_trailer(m_file.get()));
        Check(avio_closep(&m_file->pb));
        // The last picture lasts 40 ms too: if it came at 10000, the film is 10040 long.
        TellLength(m_file->url, quint32(m_picture->pts + pictureLength));
    }

private:
    static constexpr int pictureLength = 40; // ms

    void Reopen()
    {
        AVDictionary* options = nullptr;
        // Without this option opening the file for writing would empty it.
        av_dict_set(&options, "truncate", "0", 0);
        const int result = avio_open2(&m_file->pb, m_file->url, AVIO_FLAG_WRITE, nullptr, &options);
        av_dict_free(&options);
        Check(result);
        // A file that is opened again starts at its beginning, so writing must go on after the
        // last whole part.
        avio_seek(m_file->pb, m_whole, SEEK_SET);
    }

    // After null the encoder takes no more pictures, so this can be called with null just once, at
    // the end.
    void Encode(const AVFrame* picture) // null: the last ones
    {
        if (!m_file->pb) Reopen();
        Check(avcodec_send_frame(m_codec.get(), picture));
        while (HasMore(avcodec_receive_packet(m_codec.get(), m_packet.get()))) {
            m_packet->stream_index = m_stream->index;
            m_packet->duration = pictureLength; // a film of one picture would be over before it is seen
            av_packet_rescale_ts(m_packet.get(), m_codec->time_base, m_stream->time_base);
            // Unlike the interleaved variant, this call leaves the packet to its caller, hence the
            // release below.
            Check(av_write_frame(m_file.get(), m_packet.get()));
            av_packet_unref(m_packet.get());
            // Errors of writing are kept here and don't always show in the results above. The
            // check comes before m_whole moves on, so bytes that failed are not counted.
            Check(m_file->pb->error); // the disk may be full
            m_whole = avio_tell(m_file->pb);
        }
    }

    const Output m_file;
    int64_t m_whole = 0;          // bytes of the file that hold whole parts
    AVStream* m_stream = nullptr; // of the file
    Codec m_codec;
    const Frame m_picture{Check(av_frame_alloc())};
    const Packet m_packet{Check(av_packet_alloc())};
    Scaler m_scaler;
};

class Reader final : public FilmReader {
public:
    explicit Reader(const std::string& path) : m_film(path)
    {
        const AVCodec* const codec = avcodec_find_decoder(m_film.stream->codecpar->codec_id);
        if (!codec) throw std::runtime_error("unknown kind of film");
        m_codec.reset(Check(avcodec_alloc_context3(codec)));
        Check(avcodec_parameters_to_context(m_codec.get(), m_film.stream->codecpar));
        Check(avcodec_open2(m_codec.get(), codec, nullptr));
    }

    int64_t GetBegin() const override
    {
        const AVDictionaryEntry* const time = av_dict_get(m_film.file->metadata, "creation_time", nullptr, 0);
        // A film without this entry begins at 0, and GetEnd then gives just its length in seconds.
        return time ? QDateTime::fromString(time->value, Qt::ISODateWithMs).toSecsSinceEpoch() : 0;
    }
    int64_t GetEnd() const override { return GetBegin() + m_film.GetSeconds(); }

    // Feeds the decoder until it gives a picture, as it may need several packets for one. At the
    // end of the film null is sent, which brings out the pictures still held back. Once those are
    // out, a further null gives AVERROR_EOF, and an empty image tells the caller that the film is
    // over.
    QImage ReadPicture() override
    {
        while (!HasMore(avcodec_receive_frame(m_codec.get(), m_frame.get()))) {
            const bool isThere = m_film.Read(m_packet.get());
            const int sent = avcodec_send_packet(m_codec.get(), isThere ? m_packet.get() : nullptr);
            if (sent == AVERROR_EOF) return {};
            Check(sent);
        }
        const int width = m_frame->width, height = m_frame->height;
        // Made anew for each picture, so its size and format may change within a film.
        const Scaler scaler(Check(sws_getContext(width, height, AVPixelFormat(m_frame->format), width, height,
            AV_PIX_FMT_BGRA, SWS_POINT, nullptr, nullptr, nullptr)));
        QImage picture(width, height, QImage::Format_RGB32);
        uint8_t* const lines[] = {picture.bits()};
        const int lengths[] = {picture.bytesPerLine()};
        sws_scale(scaler.get(), m_frame->data, m_frame->linesize, 0, height, lines, lengths);
        return picture;
    }

private:
    const Source m_film;
    Codec m_codec;
    const Frame m_frame{Check(av_frame_alloc())};
    const Packet m_packet{Check(av_packet_alloc())};
};

class SoundReader final : public FilmReader { // such a file only tells how long it is
public:
    explicit SoundReader(const QFileInfo& file)
        : m_sound(file.filePath().toStdString(), AVMEDIA_TYPE_AUDIO), m_end(file.lastModified().toSecsSinceEpoch())
    {
    }
    // The file's last change is taken as the end of the recording: changed at 12:00:10 with 10
    // seconds of sound, it began at 12:00:00. Copying a file without keeping its time therefore
    // shifts both.
    int64_t GetBegin() const override { return m_end - m_sound.GetSeconds(); }
    int64_t GetEnd() const override { return m_end; }
    QImage ReadPicture() override { return {}; }

private:
    const Source m_sound;
    const int64_t m_end;
};

// The constructor adds a stream to the film, so it must run before the header is written.
// WriteUntil then follows the pictures, and Finish must come before the trailer. The film is not
// owned and has to outlive this object.
class SoundTrack { // of a film: AAC
public:
    SoundTrack(AVFormatContext* film, const std::string& sound) : m_film(film), m_sound(sound, AVMEDIA_TYPE_AUDIO)
    {
        const AVCodec* const aac = Check(avcodec_find_encoder(AV_CODEC_ID_AAC));
        m_codec.reset(Check(avcodec_alloc_context3(aac)));
        m_codec->sample_fmt = AV_SAMPLE_FMT_FLTP;
        m_codec->sample_rate = m_sound.stream->codecpar->sample_rate;
        av_channel_layout_default(&m_codec->ch_layout, 1);
        m_codec->bit_rate = 64000;
        m_codec->time_base = {1, m_codec->sample_rate};
        m_codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        Check(avcodec_open2(m_codec.get(), aac, nullptr));
        m_stream = Check(avformat_new_stream(film, nullptr));
        m_stream->time_base = m_codec->time_base;
        Check(avcodec_parameters_from_context(m_stream->codecpar, m_codec.get()));

        m_frame->format = m_codec->sample_fmt;
        // The buffer is made for a full frame of the encoder; later frames are never longer than
        // that.
        m_frame->nb_samples = m_codec->frame_size;
        m_frame->sample_rate = m_codec->sample_rate;
        Check(av_channel_layout_copy(&m_frame->ch_layout, &m_codec->ch_layout));
        Check(av_frame_get_buffer(m_frame.get(), 0));
    }
    // Writes whole frames until the sound reaches the given second or ends. At 8000 samples a
    // second and 1024 a frame, one second takes 8 frames: 7 reach only 0.896, 8 reach 1.024.
    void WriteUntil(double seconds)
    {
        while (double(m_written) / m_codec->sample_rate < seconds && Fill()) {
            Check(av_frame_make_writable(m_frame.get()));
            // Fill stops short of a full frame only at the end of the sound, so just the last
            // frame can be shorter.
            m_frame->nb_samples = std::min(int(m_samples.size()), m_codec->frame_size);
            auto* const levels = reinterpret_cast<float*>(m_frame->data[0]);
            // Brings 16-bit samples into the range from -1 to just below 1: 16384 becomes 0.5.
            for (int i = 0; i < m_frame->nb_samples; ++i) levels[i] = float(m_samples[size_t(i)]) / 32768;
            m_samples.erase(m_samples.begin(), m_samples.begin() + m_frame->nb_samples);
            m_frame->pts = m_written;
            m_written += m_frame->nb_samples;
            Encode(m_frame.get());
        }
    }
    void Finish()
    {
        // No time is ever late enough, so this ends only when Fill finds nothing more.
        WriteUntil(std::numeric_limits<double>::infinity());
        Encode(nullptr);
    }

private:
    bool Fill() // false: nothing is left
    {
        while (int(m_samples.size()) < m_codec->frame_size && m_sound.Read(m_packet.get())) {
            // The bytes are taken as samples without a decoder, so the sound file must hold plain
            // 16-bit samples of one channel.
            const auto* const samples = reinterpret_cast<const int16_t*>(m_packet->data);
            m_samples.insert(m_samples.end(), samples, samples + m_packet->size / 2);
        }
        return !m_samples.empty();
    }
    void Encode(const AVFrame* frame) // null: the last ones
    {
        Check(avcodec_send_frame(m_codec.get(), frame));
        // The packet is shared with Fill, which has copied its samples out by now.
        while (HasMore(avcodec_receive_packet(m_codec.get(), m_packet.get()))) {
            m_packet->stream_index = m_stream->index;
            av_packet_rescale_ts(m_packet.get(), m_codec->time_base, m_stream->time_base);
            // This takes over the content of the packet, so nothing is released here, and it
            // orders the packets of both streams by time.
            Check(av_interleaved_write_frame(m_film, m_packet.get()));
        }
    }

    AVFormatContext* const m_film;
    const Source m_sound;
    Codec m_codec;
    AVStream* m_stream;
    const Frame m_frame{Check(av_frame_alloc())};
    const Packet m_packet{Check(av_packet_alloc())};
    std::vector<int16_t> m_samples; // not yet written
    // Counts samples given to the encoder. As the time base is one sample, it is also the time of
    // the next frame.
    int64_t m_written = 0;
};

struct Library final : FilmLibrary {
    std::unique_ptr<FilmWriter> Write(
        const std::string& path, QSize size, int64_t begin, const FilmRate& rate) const override
    {
        return std::make_unique<Writer>(path, size, begin, rate);
    }
    std::unique_ptr<FilmReader> Read(const std::string& path) const override
    {
        const QFileInfo file(QString::fromStdString(path));
        // The choice goes by the name of the file, not by what is in it.
        if (file.suffix() == "wav") return std::make_unique<SoundReader>(file);
        return std::make_unique<Reader>(path);
    }
    bool Convert(
        const std::string& source, const std::string& target, const std::function<bool()>& goesOn) const override;
    void Join(const std::string& film, const std::string& sound, const std::string& target,
        const std::function<void()>& goOn) const override;
};

// Copies the encoded pictures into an AVI. goesOn is asked before each packet; when it says no,
// the result is false and the target stays behind without its trailer.
bool Library::Convert(const std::string& source, const std::string& target, const std::function<bool()>& goesOn) const
{
    const Source film(source);
    const Output file = CreateFile(target, "avi");
    AVBSFContext* created = nullptr; // other files than MP4 hold what a decoder needs in the film itself
    Check(av_bsf_alloc(Check(av_bsf_get_by_name("h264_mp4toannexb")), &created));
    const Filter filter(created);
    Check(avcodec_parameters_copy(filter->par_in, film.stream->codecpar));
    filter->time_base_in = film.stream->time_base;
    // par_out and time_base_out are only filled in by this call, so the stream of the target is
    // set up after it.
    Check(av_bsf_init(filter.get()));

    AVStream* const stream = Check(avformat_new_stream(file.get(), nullptr));
    Check(avcodec_parameters_copy(stream->codecpar, filter->par_out));
    // The tag of the source belongs to its own kind of file; with 0 the new one chooses a fitting
    // tag.
    stream->codecpar->codec_tag = 0;
    stream->time_base = {1, 25}; // for kinds of files that only count pictures
    Check(avformat_write_header(file.get(), nullptr));

    const Packet packet(Check(av_packet_alloc()));
    int64_t next = 0;
    while (film.Read(packet.get())) {
        if (!goesOn()) return false;
        Check(av_bsf_send_packet(filter.get(), packet.get()));
        // Sending has emptied the packet, so the same one can receive the result.
        while (HasMore(av_bsf_receive_packet(filter.get(), packet.get()))) {
            packet->stream_index = stream->index;
            packet->pts = av_rescale_q(packet->pts, filter->time_base_out, stream->time_base);
            // Numbers must rise from picture to picture. Pictures at 400 and 410 ms both come out
            // as 10 at 25 a second, so the second gets 11. Using one number for both times needs
            // pictures that are stored in the order they are shown.
            packet->pts = packet->dts = std::max(packet->pts, next);
            packet->duration = 1;
            next = packet->pts + 1;
            Check(av_write_frame(file.get(), packet.get()));
            av_packet_unref(packet.get());
        }
    }
    Check(av_write_trailer(file.get()));
    // Closed here and not left to Output, which would ignore an error in writing the last bytes.
    Check(avio_closep(&file->pb));
    return true;
}

// Puts the pictures of a film and a sound into one MP4; only the sound is encoded anew. goOn
// returns nothing, so it can stop the work only by throwing.
void Library::Join(const std::string& film, const std::string& sound, const std::string& target,
    const std::function<void()>& goOn) const
{
    const Source pictures(film);
    const Output file = CreateFile(target, "mp4");
    AVStream* const stream = Check(avformat_new_stream(file.get(), nullptr));
    Check(avcodec_parameters_copy(stream->codecpar, pictures.stream->codecpar));
    stream->codecpar->codec_tag = 0;
    stream->time_base = pictures.stream->time_base;
    // Adds the second stream, so it has to stay above the header.
    SoundTrack track(file.get(), sound);
    Check(avformat_write_header(file.get(), nullptr));

    const Packet packet(Check(av_packet_alloc()));
    while (pictures.Read(packet.get())) {
        goOn();
        // The sound is brought up to the time of each picture first, so the film needs to hold
        // back little to keep both in order.
        track.WriteUntil(double(packet->pts) * av_q2d(pictures.stream->time_base));
        packet->stream_index = stream->index;
        av_packet_rescale_ts(packet.get(), pictures.stream->time_base, stream->time_base);
        Check(av_interleaved_write_frame(file.get(), packet.get()));
    }
    // Sound that is longer than the film is still written to its end.
    track.Finish();
    Check(av_write_trailer(file.get()));
    Check(avio_closep(&file->pb));
}

} // namespace
} // namespace Mediora

// The one library is made at the first call and shared by all callers, who must not delete it. The
// C linkage keeps its name plain, so that it can be looked up by name.
extern "C" const Mediora::FilmLibrary* GetFilmLibrary()
{
    static const Mediora::Library library;
    return &library;
}
