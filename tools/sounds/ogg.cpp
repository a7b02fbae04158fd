#include "ogg.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>

#include "base/files.h"

namespace {

void take_pages(ogg_stream_state& stream, std::string& out, bool all) {
    ogg_page page;
    while (all ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
        out.append(reinterpret_cast<char*>(page.header), static_cast<size_t>(page.header_len));
        out.append(reinterpret_cast<char*>(page.body), static_cast<size_t>(page.body_len));
    }
}

}  // namespace

bool write_ogg(const std::filesystem::path& file, const Sound& sound) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, kRate, 0.3f) != 0) return false;
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    std::string out;
    ogg_packet packets[3], packet;
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& header : packets) ogg_stream_packetin(&stream, &header);
    take_pages(stream, out, true);

    constexpr size_t kPiece = 4096;
    for (size_t at = 0; at <= sound.left.size(); at += kPiece) {
        const size_t count = std::min(kPiece, sound.left.size() - at);  // the last one may be empty: that ends it
        if (count > 0) {
            float** room = vorbis_analysis_buffer(&state, static_cast<int>(count));
            std::copy_n(sound.left.begin() + static_cast<std::ptrdiff_t>(at), count, room[0]);
            std::copy_n(sound.right.begin() + static_cast<std::ptrdiff_t>(at), count, room[1]);
        }
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        if (count < kPiece && count > 0) vorbis_analysis_wrote(&state, 0);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                take_pages(stream, out, false);
            }
        }
    }
    take_pages(stream, out, true);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return write_file(file, out);
}
