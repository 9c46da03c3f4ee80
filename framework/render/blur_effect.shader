#version 300 es
// The mean of four taps around each pixel, `reach` pixels away along both axes.
#pragma blend Off
#pragma depth Off
precision highp float;

#ifdef VERTEX
uniform mat4 matrix;
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uvIn;
out vec2 uv;
void main() {
    uv = uvIn;
    gl_Position = matrix * vec4(at, 1.0);
}
#else
uniform sampler2D picture;
uniform float reach;
in vec2 uv;
out vec4 result;
void main() {
    vec2 d = reach / vec2(textureSize(picture, 0));
    result = (texture(picture, uv + d) + texture(picture, uv + vec2(d.x, -d.y)) +
              texture(picture, uv - d) + texture(picture, uv - vec2(d.x, -d.y))) / 4.0;
}
#endif
