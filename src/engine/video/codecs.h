#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace lumo {

// clang-format off
#define CODEC_FUNCTIONS(X) \
  X(av_freep) X(av_malloc) X(av_log_set_level) X(av_strdup) X(av_strerror) X(av_frame_alloc) X(av_frame_free) \
  X(av_packet_alloc) X(av_packet_free) X(avcodec_alloc_context3) X(avcodec_find_decoder) X(avcodec_flush_buffers) \
  X(avcodec_free_context) X(avcodec_open2) X(avcodec_parameters_to_context) X(avcodec_receive_frame) \
  X(avcodec_send_packet) X(av_find_input_format) X(av_read_frame) X(av_seek_frame) X(avformat_alloc_context) \
  X(avformat_close_input) X(avformat_open_input) X(avio_alloc_context) X(avio_context_free) \
  X(swr_alloc) X(swr_convert_frame) X(swr_free) \
  X(sws_freeContext) X(sws_getCachedContext) X(sws_getCoefficients) X(sws_scale) X(sws_setColorspaceDetails)
// clang-format on

// FFmpeg's functions. Its libraries bring a hundred others, which would cost every start of the app a tenth of a second
// and much memory, so they are loaded with the first film.
struct Codecs {
#define DECLARE(name) decltype(&::name) name;
  CODEC_FUNCTIONS(DECLARE)
#undef DECLARE
};
const Codecs& Av();  // throws std::runtime_error where they are missing

}  // namespace lumo
