#include "engine/scene/template.h"

#include <filesystem>
#include <map>
#include <set>

#include "engine/draw/canvas.h"
#include "engine/draw/deferred_images.h"
#include "engine/motion/clip.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "engine/scene/scope.h"

namespace Engine {

using Line = std::shared_ptr<const ConfigNode>;
// Returns a child line, which keeps the whole file in memory.
static Line Below(const Line& line, std::size_t i) { return Line(line, &line->lines[i]); }

// ---------------------------------------------------------------- pieces: reusable parts of layouts, with parameters

// Returns all pieces of content/pieces/ by name. A piece looks like this:
//
//   Piece PrimaryButton text="" width=280
//     Button size=$width,80
//       Label caption text=$text
static const std::unordered_map<std::string, Line>& Pieces() {
  static auto& pieces = *new std::unordered_map<std::string, Line>;
  static auto& readFrom = *new std::string;
  if (std::exchange(readFrom, contentFolder) == contentFolder) return pieces;
  pieces.clear();
  std::set<std::string> files;  // sorted, so that every machine reports the same error first
  std::error_code missing;
  for (auto& entry : std::filesystem::directory_iterator(contentFolder + "/pieces", missing)) files.insert(entry.path().string());
  for (auto& path : files) {
    const auto file = std::make_shared<const ConfigNode>(ConfigNode::Read(path));
    for (std::size_t i = 0; i < file->lines.size(); ++i) {
      const auto& piece = file->lines[i];
      if (piece.type != "Piece" || piece.lines.size() != 1) piece.Fail("expected a Piece with one object in it");
      if (!pieces.emplace(piece.name, Below(file, i)).second) piece.Fail("there are two pieces called " + piece.name);
    }
  }
  return pieces;
}

// Replaces each $parameter by its value in `use` or, if that doesn't set it, by the default of the piece.
static std::string Fill(std::string text, const ConfigNode& piece, const ConfigNode& use) {
  for (std::size_t at = 0; (at = text.find('$', at)) != std::string::npos;) {
    auto end = at + 1;
    while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
    const std::string name = text.substr(at + 1, end - at - 1);
    const std::string* value = use.Find(name);
    if (!value) value = piece.Find(name);
    if (!value) piece.Fail("it has no parameter \"" + name + "\"");
    text.replace(at, end - at, *value);
    at += value->size();
  }
  return text;
}
static void Fill(ConfigNode& line, const ConfigNode& piece, const ConfigNode& use) {
  for (auto& field : line.fields) field.second = Fill(std::move(field.second), piece, use);
  for (auto& below : line.lines) Fill(below, piece, use);
}

// Returns the piece's object with its parameters filled in. Fields of `use` that are no parameters override those of the object.
static Line Expand(const ConfigNode& piece, const ConfigNode& use) {
  auto expanded = std::make_shared<ConfigNode>(piece.lines[0]);
  Fill(*expanded, piece, use);
  for (auto& [name, text] : use.fields) {
    if (piece.Find(name)) continue;
    std::erase_if(expanded->fields, [&](auto& field) { return field.first == name; });
    expanded->fields.emplace_back(name, text);
  }
  if (!use.name.empty()) expanded->name = use.name;
  else if (expanded->name.empty()) expanded->name = piece.name;
  return expanded;
}

static bool IsDeferred(const ConfigNode& line) {
  const auto* active = line.Find("active");
  return active && *active == "later";
}

// Collects the images of a line and its children. Returns false if the line, or the piece it uses, is marked active=later.
static bool AddImages(const ConfigNode& line, std::vector<std::string>& names) {
  if (IsDeferred(line)) return false;
  for (auto& [_, text] : line.fields)
    if (text.find('/') != text.npos && Sprite::Exists(text)) names.push_back(text);
  const auto piece = Pieces().find(line.type);
  if (piece != Pieces().end() && !AddImages(*Expand(*piece->second, line), names)) return false;
  for (auto& below : line.lines) AddImages(below, names);
  return true;
}
std::vector<std::string> ImagesIn(const ConfigNode& file) {
  std::vector<std::string> names;
  AddImages(file, names);
  return names;
}

// ---------------------------------------------------------------- objects

static const struct { const char* name; Vec2 min, max; } anchors[] = {
    {"TopLeft", {0, 1}, {0, 1}},        {"Top", {0.5f, 1}, {0.5f, 1}},       {"TopRight", {1, 1}, {1, 1}},
    {"Left", {0, 0.5f}, {0, 0.5f}},     {"Center", {0.5f, 0.5f}, {0.5f, 0.5f}}, {"Right", {1, 0.5f}, {1, 0.5f}},
    {"BottomLeft", {0, 0}, {0, 0}},     {"Bottom", {0.5f, 0}, {0.5f, 0}},    {"BottomRight", {1, 0}, {1, 0}},
    {"Fill", {0, 0}, {1, 1}},           {"FillTop", {0, 1}, {1, 1}},         {"FillBottom", {0, 0}, {1, 0}},
    {"FillLeft", {0, 0}, {0, 1}},       {"FillRight", {1, 0}, {1, 1}},       {"FillMiddle", {0, 0.5f}, {1, 0.5f}},
    {"FillCenter", {0.5f, 0}, {0.5f, 1}},
};

// Anchors an interval to the nearest side of its parent, whose length is `around`, or to both sides if it spans the parent.
static void KeepToSide(float start, float length, float around, float& low, float& high) {
  const float middle = start + length / 2;
  low = high = middle < around / 3 ? 0 : middle > around * 2 / 3 ? 1 : 0.5f;
  if (start <= 0 && start + length >= around) low = 0, high = 1;
}

// Sets a field of the object itself, not of its component. `isFree`: it has no anchor=. Returns false if the value is invalid. Fields:
//   anchor=TopLeft   the point or edges of the parent that it is anchored to; also sets the pivot, unless there is a pivot=
//   at=24,-18  size=280,80  margin=24,18,24,18 (left, top, right, bottom; with anchor=Fill)  pivot=0.5,0  rotation=15  scale=0.9
//   box=24,18,280,80 instead of at= and size=: left, top, width and height in the parent, on a screen of 1334 x 750. Without an anchor=
//                    it is anchored to the nearest side, or stretched if it spans the parent
//   layer=Header  active=false, or active=later: inactive, and its images are loaded when first drawn
// An Object or a CanvasGroup without anchor, position and size fills its parent.
static bool SetObjectField(Object& object, const std::string& name, const std::string& text, bool isFree = false) {
  Transform& place = object.transform;
  float numbers[4];
  if (name == "at") {
    if (ReadNumbers(text, numbers, 2)) return place.position = {numbers[0], numbers[1]}, true;
    return ReadNumbers(text, &place.position.x, 3);
  }
  if (name == "box") {
    if (!ReadNumbers(text, numbers, 4)) return false;
    const auto [x, y, width, height] = numbers;
    const Vec2 around = object.Parent()->Size();
    if (isFree) {
      KeepToSide(x, width, around.x, place.anchorMin.x, place.anchorMax.x);
      KeepToSide(around.y - y - height, height, around.y, place.anchorMin.y, place.anchorMax.y);
    }
    const Vec2 spread = place.anchorMax - place.anchorMin;
    const Vec2 pivot = Vec2(x, around.y - y - height) + Vec2(width, height) * place.pivot;
    place.size = Vec2(width, height) - spread * around;
    place.position = pivot - (place.anchorMin + spread * place.pivot) * around;
    return true;
  }
  if (name == "size") return ReadNumbers(text, &place.size.x, 2);
  if (name == "margin") {
    if (!ReadNumbers(text, numbers, 4)) return false;
    const auto [left, top, right, bottom] = numbers;
    place.size = {-left - right, -top - bottom};
    place.position = Vec3(Vec2(left, bottom) + place.size * place.pivot);
    return true;
  }
  if (name == "pivot") return ReadNumbers(text, &place.pivot.x, 2);
  if (name == "rotation") return ReadNumbers(text, &place.rotation.z, 1) || ReadNumbers(text, &place.rotation.x, 3);
  if (name == "scale") {
    if (ReadNumbers(text, numbers, 1)) return place.scale = {numbers[0], numbers[0], numbers[0]}, true;
    return ReadNumbers(text, &place.scale.x, 3);
  }
  if (name == "layer") {
    const auto found = std::ranges::find(layerNames, text);
    object.layer = static_cast<int>(found - layerNames.begin());
    return found != layerNames.end();
  }
  return false;
}

static std::shared_ptr<Scope> NewScope(std::shared_ptr<const Scope> outer) {
  return std::make_shared<Scope>(Scope{std::move(outer), {}});
}

struct Builder {
  struct Waiting {  // a component whose fields are set once all objects exist
    Component* component;
    const ConfigNode* line;
    std::vector<std::pair<std::string, std::string>> fields;
    std::shared_ptr<const Scope> scope;
    std::shared_ptr<DeferredImages> deferred;
  };
  std::vector<Waiting> waiting;
  std::map<const Object*, std::shared_ptr<DeferredImages>> deferredParts;  // by the root of the part
  std::vector<Line> expandedPieces;  // kept in memory until SetFields()
  std::vector<const ConfigNode*> open;  // pieces being built, to detect recursion

  void Add(Object& object, const std::string& type, const ConfigNode& line, std::vector<std::pair<std::string, std::string>> fields,
           const std::shared_ptr<Scope>& scope) {
    const auto* known = FindComponent(type);
    if (!known) line.Fail("there is no component or piece called " + type);
    Component& component = *known->make();
    object.Add(component, known->steps);
    waiting.push_back({&component, &line, std::move(fields), scope, DeferredImagesOf(&object)});
  }

  std::shared_ptr<DeferredImages> DeferredImagesOf(const Object* object) const {
    for (; object && !deferredParts.empty(); object = object->Parent())
      if (const auto found = deferredParts.find(object); found != deferredParts.end()) return found->second;
    return nullptr;
  }

  void BuildBelow(const Line& line, Object& object, Object& content, const std::shared_ptr<Scope>& scope) {
    for (std::size_t i = 0; i < line->lines.size(); ++i) {
      if (line->lines[i].type == "+") Add(object, line->lines[i].name, line->lines[i], line->lines[i].fields, scope);
      else Build(Below(line, i), &content, scope);
    }
  }

  Object& Build(const Line& line, Object* parent, const std::shared_ptr<Scope>& scope) {
    const auto piece = Pieces().find(line->type);
    return piece == Pieces().end() ? BuildObject(line, parent, scope) : BuildPiece(*piece->second, line, parent, scope);
  }

  Object& BuildPiece(const ConfigNode& piece, const Line& line, Object* parent, const std::shared_ptr<Scope>& scope) {
    if (std::ranges::count(open, &piece)) line->Fail("the piece " + piece.name + " contains itself");
    open.push_back(&piece);
    const auto inner = NewScope(scope);
    const Line expanded = Expand(piece, *line);
    expandedPieces.push_back(expanded);
    Object& object = Build(expanded, parent, inner);
    open.pop_back();
    Name(object, line, scope);
    const auto content = inner->names.find("content");  // parent of the objects that the use adds
    BuildBelow(line, object, content == inner->names.end() ? object : *content->second, scope);
    return object;
  }

  Object& BuildObject(const Line& line, Object* parent, const std::shared_ptr<Scope>& scope) {
    Object& object = Object::Create(line->name.empty() ? line->type : line->name, parent);
    if (parent) object.layer = parent->layer;
    Name(object, line, scope);
    if (IsDeferred(*line)) deferredParts[&object] = std::make_shared<DeferredImages>();
    auto fields = line->fields;
    SetPlace(object, *line, fields);
    if (line->type != "Object") Add(object, line->type, *line, std::move(fields), scope);
    else if (!fields.empty()) line->Fail("an object has no field \"" + fields[0].first + "\"");
    BuildBelow(line, object, object, scope);
    return object;
  }

  // Applies the fields of the object itself and removes them from `fields`.
  static void SetPlace(Object& object, const ConfigNode& line, std::vector<std::pair<std::string, std::string>>& fields) {
    if (line.type == "Canvas") object.transform.size = Canvas::reference;  // until it is adapted to the screen
    const auto* anchor = line.Find("anchor");
    static const std::string fill = "Fill";
    const bool isContainer = line.type == "Object" || line.type == "CanvasGroup";
    if (isContainer && !anchor && !line.Find("at") && !line.Find("size") && !line.Find("box")) anchor = &fill;
    if (anchor) {
      const auto known = std::ranges::find(anchors, *anchor, [](auto& one) { return std::string_view(one.name); });
      if (known == std::end(anchors)) line.Fail("anchor: \"" + *anchor + "\" does not fit");
      object.transform.anchorMin = known->min;
      object.transform.anchorMax = known->max;
      object.transform.pivot = (known->min + known->max) * 0.5f;
    }
    if (const auto* pivot = line.Find("pivot")) SetObjectField(object, "pivot", *pivot);  // first, since other fields depend on it
    std::erase_if(fields, [&](auto& field) {
      static const std::set<std::string> own{"anchor", "at",       "size",  "box",   "margin",
                                             "pivot",  "rotation", "scale", "layer", "active"};
      auto& [name, text] = field;
      if (!own.contains(name)) return false;
      if (name == "active" && (text == "true" || text == "false" || text == "later")) object.SetActive(text == "true");
      else if (name != "anchor" && !SetObjectField(object, name, text, !anchor)) line.Fail(name + ": \"" + text + "\" does not fit");
      return true;
    });
  }

  static void Name(Object& object, const Line& line, const std::shared_ptr<Scope>& scope) {
    object.source = std::make_shared<LayoutSource>(LayoutSource{line, scope});
    if (line->name.empty()) return;
    const auto [known, isNew] = scope->names.emplace(line->name, &object);
    if (!isNew) known->second = nullptr;
  }

  void SetFields() {
    for (auto& [component, line, fields, scope, deferred] : waiting) {
      Layout layout(std::move(fields), *scope);
      const Subscription restore([around = DeferredImages::reading] { DeferredImages::reading = around; });
      if (deferred) DeferredImages::reading = deferred.get();
      try {
        component->SetFields(layout);
        layout.CheckAllTaken();
      } catch (const ContentError& failure) {
        line->Fail(line->type + " " + line->name + ": " + failure.what());
      }
    }
  }
};

void BuildLayout(std::shared_ptr<const ConfigNode> file, Object& root) {
  Builder builder;
  const auto scope = NewScope(nullptr);
  builder.BuildBelow(file, root, root, scope);
  builder.SetFields();
}

// Builds one line outside the scene, and attaches the object to `parent` once all fields are set.
static Object& BuildOne(const Line& line, std::shared_ptr<const Scope> outer, Object& parent, int index) {
  Builder builder;
  Object& top = Object::Create("", nullptr);
  top.layer = parent.layer;
  top.transform.size = Canvas::reference;  // reference size for box=
  try {
    Object& object = builder.Build(line, &top, NewScope(std::move(outer)));
    builder.SetFields();
    object.SetParent(&parent, false);
    object.SetIndex(index);
    top.Destroy();
    return object;
  } catch (...) {
    top.Destroy();
    throw;
  }
}

std::string ContentFile(const std::string& name) {
  const std::string shipped = contentFolder + "/" + name, added = downloadFolder + "/" + name;
  return !downloadFolder.empty() && !std::filesystem::exists(shipped) && std::filesystem::exists(added) ? added : shipped;
}

// Returns the template's root line, cached; null if the file is missing or invalid, which is logged.
static Line ReadTemplate(const std::string& name) {
  static auto& known = *new std::unordered_map<std::string, Line>;
  const auto [found, isNew] = known.try_emplace(contentFolder + "/resources/" + name);
  if (isNew) {
    try {
      auto file = std::make_shared<const ConfigNode>(ConfigNode::Read(ContentFile("resources/" + name + ".layout")));
      if (file->lines.size() != 1) file->Fail("expected one object");
      found->second = Below(file, 0);
    } catch (const ContentError& failure) {
      LogError(failure.what());
    }
  }
  return found->second;
}

Ref<Object> Instantiate(const std::string& name, Object* parent) {
  const Line line = ReadTemplate(name);
  if (!line) return {};
  return &BuildOne(line, nullptr, parent ? *parent : Scenes::Active(), 1 << 30);
}

// Collects all field values that look like a path, and could thus name an image or a clip.
static void CollectNames(const ConfigNode& line, std::set<std::string>& images, std::set<std::string>& clips) {
  for (auto& [field, text] : line.fields)
    for (auto& name : SplitNames(text))
      if (name.find('/') != std::string::npos) (field == "clip" ? clips : images).insert(name);
  if (const auto piece = Pieces().find(line.type); piece != Pieces().end()) CollectNames(*piece->second, images, clips);
  for (auto& below : line.lines) CollectNames(below, images, clips);
}

Task<std::vector<std::shared_ptr<const Sprite>>> Preload(std::string path) {
  std::vector<std::shared_ptr<const Sprite>> held;
  const Line line = ReadTemplate(path);
  if (!line) co_return held;
  if (line->type == "Figure") co_await Clip::Load("figure");  // motions shared by all figures
  std::set<std::string> images, clips;
  CollectNames(*line, images, clips);
  for (auto& name : clips)
    if (const auto clip = Clip::Find(name))
      for (auto& track : clip->tracks)
        for (auto& key : track.keys)
          if (key.text.find('/') != std::string::npos) images.insert(key.text);
  for (auto& name : images)
    if (Sprite::Exists(name)) held.push_back(co_await Sprite::Load(name));
  co_return held;
}

Object& Copy(const Object& original, Object* parent) {
  if (!original.source) throw InvalidOperation("only objects built from a layout can be copied: " + original.name);
  const bool isBeside = !parent;
  if (isBeside) parent = original.Parent();
  if (!parent) parent = &Scenes::Active();
  return BuildOne(original.source->line, original.source->scope, *parent, isBeside ? original.Index() + 1 : 1 << 30);
}

}  // namespace Engine
