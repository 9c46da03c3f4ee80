// Every class of the framework by its plain name, whatever namespace it lives in: forward
// declarations for headers, and one line for the game, `using namespace tovan::orrin;`.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace java::io {
class InputStream;
class ByteArrayInputStream;
class DataInputStream;
class OutputStream;
class IOException;
class EOFException;
}  // namespace java::io

namespace java::lang {
using Bytes = std::vector<uint8_t>;
template <class T>
class Array;
template <class T>
class Ref;
template <class T>
class Ptr;
class Exception;
class JThread;
class JRunnable;
class JSystem;
class StringEx;
class JInteger;
class JLong;
class JFloat;
class JString;
class JRuntime;
class JMath;
}  // namespace java::lang

namespace java::util {
template <class T>
class Vector;
template <class T>
using FastVector = Vector<T>;
class JRandom;
class JCalendar;
class JDate;
class JTimeZone;
class JLocale;
class JTool;
}  // namespace java::util

namespace java::net {
class URLEncoder;
class URLDecoder;
}  // namespace java::net

namespace java {
using namespace io;
using namespace lang;
using namespace util;
using namespace net;
}  // namespace java

namespace tovan::common::cfg {
class Config;
}

namespace tovan::orrin {

namespace type {  // values: a header that holds one includes framework/core/geometry.h
struct Point;
struct PointF;
struct SizeF;
struct Rect;
struct RectF;
struct Padding;
struct Vector3D;
struct Progress;
enum class Alignment : int32_t;
}  // namespace type

namespace util {  // framework/core, framework/text
class Matrix;
class Graph;
class FastMath;
class TovanMath;
class BitUtil;
class ArrayUtil;
class StringUtil;
class StreamUtil;
class TimeUtil;
class ClockTime;
class Log;
class Profiler;
class DisplayMetrics;
class OrrinUtil;
class Id;
class Bundle;
class Base64;
class MD5;
class ISerializable;
struct Upcalls;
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
class IntentUtil;
class Property;
class PlayerPrefs;
class JarInflater;
class ResourceList;
class SaveRecorderBase;
class ScratchPad;
}  // namespace io

namespace graphics {  // framework/render
struct Rectangle;
struct RectangleF;
class Material;
class MeshManager;
class MeshBuilder;
struct MeshRecord;
}  // namespace graphics

namespace ui {  // framework/shell, framework/render, framework/media, framework/text
class IApplication;
class Canvas;
class Dialog;
class FallbackGui;
struct Assembly;
class Graphics;
class Offscreen;
class Image;
class ImageAtlas;
class ImageAtlasManager;
struct AtlasRegion;
class Seb;
struct Sprite;
class DepthInfo;
class RenderContents;
class Pictograph;
class ResourceManager;
class Tovanlib;
class SoundPlayer;
class SoundBase;
class SoundOGG;
class Font;
class TextLayout;
class TextFormat;
class TextContents;
class TextTable;
class Balloon;
class CommonControl;
class Handler;
class Keypad;
class PointerInput;
class KeyEvent;
class AppEvent;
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
class MotionEvent;
struct TouchValue;
}  // namespace surface

namespace component {  // framework/shell
class IComponentContainer;
class UIComponent;
}  // namespace component

namespace panel {  // framework/shell; named with the namespace, since the game has a MainPanel of its own
class FepPanel;
class MainPanel;
}  // namespace panel

namespace native {  // framework/bridge
class TovanPlugin;
}  // namespace native

namespace ad {  // framework/bridge
class AdMobView;
}  // namespace ad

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
using namespace component;
using namespace native;
using namespace ad;
using namespace system;

}  // namespace tovan::orrin
