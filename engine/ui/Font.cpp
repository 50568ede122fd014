/*
 * Turns text into positioned glyphs with HarfBuzz and renders single glyphs with FreeType.
 * Font::shape() picks a face for each letter through faceOf(), groups neighbours with the same
 * face and script into runs, and shapes run by run. FontFace::picture() later renders a glyph by
 * the index that shaping returned. Both libraries read the same file data, which Tables owns.
 * Sizes from shaping are relative to the font size, while pictures are in pixels.
 */
#include "engine/ui/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>

#include <algorithm>

#include "engine/assets/Archive.h"
#include "TovakCoreLib/log/Logger.h"

namespace engine {

namespace {

// Installed by the packages in tools/packages.txt.
constexpr const char* builtInFaces[] = {
    "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",  // Latin, Korean, Chinese
    "/usr/share/fonts/truetype/tlwg/Loma.ttf",         // Thai
};

const List<Ref<FontFace>>& openBuiltIn() {
  static const auto faces = [] {
    List<Ref<FontFace>> found = empty;
    for (auto* path : builtInFaces) try {
        // A face that fails to load is logged and left out, so that the others still work.
        found.add(make<FontFace>(path));
      } catch (...) {
        Logger::exception("While loading a built-in font");
      }
    return found;
  }();
  return faces;
}

struct Release {
  // The overloads let one deleter serve all handles of both libraries.
  void operator()(hb_blob_t* x) const { hb_blob_destroy(x); }
  void operator()(hb_face_t* x) const { hb_face_destroy(x); }
  void operator()(hb_font_t* x) const { hb_font_destroy(x); }
  void operator()(hb_buffer_t* x) const { hb_buffer_destroy(x); }
  void operator()(FT_Face x) const { FT_Done_Face(x); }
};
template <class T>
using Held = std::unique_ptr<T, Release>;

hb_script_t scriptOf(char32_t letter) { return hb_unicode_script(hb_unicode_funcs_get_default(), letter); }

bool isEastern(hb_script_t script) {
  return script == HB_SCRIPT_HAN || script == HB_SCRIPT_HANGUL || script == HB_SCRIPT_HIRAGANA ||
         script == HB_SCRIPT_KATAKANA;
}

bool hasChinese(std::string_view text) {
  return std::ranges::any_of(lettersOf(text), [](auto& letter) { return scriptOf(letter.code) == HB_SCRIPT_HAN; });
}

bool isMark(char32_t letter) {
  auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), letter);
  return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK ||
         kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK;
}

}  // namespace

struct FontFace::Tables {
  explicit Tables(Bytes content)
      : bytes(std::move(content)),
        blob(hb_blob_create(reinterpret_cast<const char*>(bytes.data()), unsigned(bytes.size()),
                            HB_MEMORY_MODE_READONLY, nullptr, nullptr)) {
    open("a font file");
  }
  explicit Tables(const char* path) : blob(hb_blob_create_from_file(path)) { open(path); }

  void open(const char* name) {
    face.reset(hb_face_create(blob.get(), 0));
    // HarfBuzz returns an empty face instead of null on failure, so the glyph count is what
    // reveals a missing or broken file.
    if (!hb_face_get_glyph_count(face.get())) throw Error(std::string(name) + " is missing or holds no font");
    font.reset(hb_font_create(face.get()));
    // With 2048 units per em, an advance of 1024 becomes 0.5 of the font size.
    unit = 1 / float(hb_face_get_upem(face.get()));
  }

  // The order of the members matters: each one uses those before it, and destruction runs
  // backwards, so that the data goes last.
  Bytes bytes;
  Held<hb_blob_t> blob;
  Held<hb_face_t> face;
  Held<hb_font_t> font;
  // Returns the face that renders glyphs, opened on first use.
  FT_Face painter() {
    static FT_Library library = [] {
      FT_Library made = nullptr;
      FT_Init_FreeType(&made);
      return made;
    }();
    // Faces that only measure text never get here. After a failure paints stays null, and the next
    // call tries again.
    if (!paints) {
      unsigned size;
      auto* data = hb_blob_get_data(blob.get(), &size);
      FT_Face opened = nullptr;
      // FreeType doesn't copy the data either and reads it for as long as the face is open.
      FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(data), FT_Long(size), 0, &opened);
      paints.reset(opened);
    }
    return paints.get();
  }

  float unit = 0;  // size of a font unit, relative to the font size
  std::unique_ptr<FT_FaceRec, Release> paints;
};

FontFace::FontFace(Bytes file) : tables_(std::make_unique<Tables>(std::move(file))) {}
FontFace::FontFace(const char* path) : tables_(std::make_unique<Tables>(path)) {}
FontFace::~FontFace() = default;

bool FontFace::has(char32_t letter) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(tables_->font.get(), letter, &glyph);
}

FontFace::Picture FontFace::picture(uint32_t glyph, float pixels, float moved) const {
  auto* face = tables_->painter();
  // FreeType returns nonzero on errors. Sizes are in 1/64 of a point, and at 72 dpi a point is a
  // pixel, so 12.5 pixels become 800. The size is set on each call because all pictures share one
  // face. Skipping embedded bitmaps yields outlines, which can be shifted.
  if (!face || FT_Set_Char_Size(face, 0, FT_F26Dot6(pixels * 64), 72, 72) ||
      FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
    return {};
  auto* slot = face->glyph;
  // Must happen before rendering. A shift of 0.25 pixels becomes 16 units.
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) FT_Outline_Translate(&slot->outline, FT_Pos(moved * 64), 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
  auto& bitmap = slot->bitmap;
  Picture picture{int(bitmap.width), int(bitmap.rows), slot->bitmap_left, slot->bitmap_top, {}};
  picture.cover.resize(picture.width * picture.height);
  // Copied row by row, because pitch, the distance between rows in the source, can be larger than
  // the width.
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(bitmap.buffer + y * bitmap.pitch, picture.width, picture.cover.data() + y * picture.width);
  return picture;
}

const Ref<Font>& Font::builtIn() {
  static const auto font = make<Font>(nullptr);
  return font;
}

Font::Font(Ref<FontFace> own) {
  // Comes first, so that the built-in faces serve only letters it lacks.
  if (own) faces_.add(std::move(own));
  faces_.addAll(openBuiltIn());
  // The first face alone sets the line metrics, so that fallback letters don't change the height
  // of a line.
  auto& main = *faces_.first()->tables_;
  hb_font_extents_t extents{};
  hb_font_get_h_extents(main.font.get(), &extents);
  ascent_ = float(extents.ascender) * main.unit;
  // The descender is negative below the baseline. A gap of 100 and a descender of -400 give 500
  // units.
  descent_ = float(extents.line_gap - extents.descender) * main.unit;
}

// Returns the first face that has the letter. A combining mark keeps the face of its letter, and a letter that no face
// has keeps the previous face.
const Ref<FontFace>& Font::faceOf(char32_t letter, const Ref<FontFace>& before) const {
  if (before && isMark(letter) && before->has(letter)) return before;
  if (auto* found = faces_.find([&](auto& face) { return face->has(letter); })) return *found;
  // Without a previous face, at the start of a text, an unknown letter gets the first face.
  return before ? before : faces_.first();
}

List<Glyph> Font::shape(std::string_view text, int start, int end) const {
  List<Glyph> glyphs = empty;
  Held<hb_buffer_t> buffer(hb_buffer_create());
  auto run = [&](const Ref<FontFace>& face, hb_script_t script, int from, int to) {
    hb_buffer_reset(buffer.get());
    // Passes the whole text but adds only this range, so that HarfBuzz sees the neighbouring
    // letters and its clusters are byte offsets in the whole text.
    hb_buffer_add_utf8(buffer.get(), text.data(), int(text.size()), unsigned(from), to - from);
    hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer.get(), script);
    hb_shape(face->tables_->font.get(), buffer.get(), nullptr, 0);
    unsigned count;
    auto* info = hb_buffer_get_glyph_infos(buffer.get(), &count);
    auto* pos = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
    float unit = face->tables_->unit;
    for (unsigned i = 0; i < count; ++i)
      glyphs.add({face, info[i].codepoint, int(info[i].cluster), float(pos[i].x_advance) * unit,
                  Vector2{float(pos[i].x_offset), float(pos[i].y_offset)} * unit});
  };

  // A run ends where the face or the script changes.
  Ref<FontFace> face;
  // script belongs to the current run and is reset with it, while lastScript lives on to judge an
  // ellipsis.
  auto script = HB_SCRIPT_COMMON, lastScript = script;
  int from = start;
  for (auto [letter, offset] : lettersOf(text.substr(start, end - start))) {
    int at = start + offset;
    auto next = faceOf(letter, face);
    auto itsScript = scriptOf(letter);
    // Spaces, digits, most punctuation and marks fit any script, so they never end a run by their
    // script.
    bool anyScript = itsScript == HB_SCRIPT_COMMON || itsScript == HB_SCRIPT_INHERITED;
    if (!anyScript) lastScript = itsScript;
    // The first built-in face has the punctuation of Chinese: a vertically centred ellipsis, and quotes as wide as a
    // syllable. Other texts use the second face.
    bool isOther = letter == U'…' ? !isEastern(lastScript) : letter >= U'‘' && letter <= U'”' && !hasChinese(text);
    // Only replaces the first built-in face. A font that has the sign itself keeps it.
    if (auto& builtIn = openBuiltIn(); isOther && builtIn.size() > 1 && next == builtIn[0] && builtIn[1]->has(letter))
      next = builtIn[1];
    // In "Hi 안녕" the space joins the Latin run, which ends at byte 3, where Hangul begins. A run
    // that has only neutral letters so far takes on the next script instead of ending.
    if (face && (next != face || (!anyScript && script != HB_SCRIPT_COMMON && itsScript != script))) {
      run(face, script, from, at);
      from = at;
      script = HB_SCRIPT_COMMON;
    }
    face = next;
    if (!anyScript) script = itsScript;
  }
  // The loop shapes a run only when the next one starts, so the last is left over. An empty range
  // has no face and gives no glyphs.
  if (face) run(face, script, from, end);
  return glyphs;
}

void loadFontFile(AssetFile& file) { file.add(make<Font>(make<FontFace>(file.content()))); }

List<Letter> lettersOf(std::string_view text) {
  // The buffer serves only as a UTF-8 decoder. As nothing is shaped, codepoint is still the letter
  // and cluster its byte offset: "é!" gives offsets 0 and 2.
  Held<hb_buffer_t> buffer(hb_buffer_create());
  hb_buffer_add_utf8(buffer.get(), text.data(), int(text.size()), 0, int(text.size()));
  unsigned count;
  auto* info = hb_buffer_get_glyph_infos(buffer.get(), &count);
  List<Letter> letters = empty;
  letters.reserve(int(count));
  for (unsigned i = 0; i < count; ++i) letters.add({info[i].codepoint, int(info[i].cluster)});
  return letters;
}

}  // namespace engine
