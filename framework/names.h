// Every class of the framework by its plain name, whatever namespace it lives in: forward declarations
// for headers, and one line for the game, `using namespace tovan::orrin;`.
#pragma once

namespace java::io {
class InputStream;
class ByteArrayInputStream;
class DataInputStream;
class OutputStream;
}  // namespace java::io

namespace java::lang {
class JThread;
class JRunnable;
class JSystem;
class StringEx;
class JInteger;
class JLong;
class JFloat;
class JString;
class JRuntime;
}  // namespace java::lang

namespace java::util {
class JRandom;
class JCalendar;
class JDate;
class JTimeZone;
class JLocale;
}  // namespace java::util

namespace java::net {
class URLEncoder;
class URLDecoder;
}  // namespace java::net

namespace tovan::common::cfg {
class Config;
}

namespace tovan::orrin {

namespace type {  // values: a header that holds one includes framework/core
struct Point;
struct PointF;
struct SizeF;
struct Rect;
struct RectF;
struct Padding;
struct Vector3D;
}  // namespace type

namespace util {  // framework/core, framework/text
class Matrix;
class Log;
class Profiler;
class StringUtil;
class BitUtil;
class StreamUtil;
class Id;
class ISerializable;
class Language;
class LanguageConfig;
}  // namespace util

namespace io {  // framework/storage
class Storage;
class AssetReader;
class RecordStore;
class Encrypter;
class CRC64;
class Compressor;
class Property;
class PlayerPrefs;
class JarInflater;
class ResourceList;
}  // namespace io

namespace graphics {  // framework/render
struct Rectangle;
struct RectangleF;
}  // namespace graphics

namespace ui {  // framework/shell, framework/render, framework/media, framework/text
class IApplication;
class Canvas;
class Dialog;
class Bundle;
class Graphics;
class Offscreen;
class Image;
class Seb;
class Sprite;
class ResourceManager;
class Tovanlib;
class SoundPlayer;
class SoundOGG;
class Font;
class TextLayout;
class TextFormat;
class TextContents;
class TextTable;
class Pictograph;
class Balloon;
}  // namespace ui

namespace form {  // framework/shell
class FormBase;
class FormManagerBase;
}  // namespace form

namespace surface {  // framework/shell
class SurfaceBase;
class SurfaceManagerBase;
class TouchOption;
class TouchComponent;
class TouchEvent;
}  // namespace surface

namespace system {  // framework/online
class TovanBase;
class NotifyManager;
}  // namespace system

using namespace java::io;
using namespace java::lang;
using namespace java::util;
using namespace java::net;
using namespace tovan::common::cfg;
using namespace type;
using namespace util;
using namespace io;
using namespace graphics;
using namespace ui;
using namespace form;
using namespace surface;
using namespace system;

}  // namespace tovan::orrin
