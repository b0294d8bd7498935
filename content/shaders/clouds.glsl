// One slice of a layer of clouds; a stack of them, thinner towards top and bottom, reads as a volume.
//! BLEND TWO_SIDED UNLIT CLOCK
//: _BaseColor color #FFFFFF59
//: _Cover float 0.5
//: _Size float 14
//: _cloudsPosition float 0
//: _cloudsHeight float 1

#stage fragment
float noise(vec2 at)
{
    vec2 cell = floor(at), t = smoothstep(0., 1., at - cell);
    vec4 corners = fract(sin(dot(cell, vec2(127.1, 311.7)) + vec4(0., 127.1, 311.7, 438.8)) * 43758.5453);
    return mix(mix(corners.x, corners.y, t.x), mix(corners.z, corners.w, t.x), t.y);
}

Surface surface(Point p)
{
    vec2 at = p.place.xz / _Size + eye.w * .02;
    float height = (p.place.y - _cloudsPosition) / max(_cloudsHeight, .01) * 2.;
    Surface s = plain(_BaseColor.rgb * mix(skyMiddle.rgb, vec3(1.), clamp(.7 + .3 * height, 0., 1.)));
    s.alpha = _BaseColor.a * smoothstep(0., .15, noise(at) * .7 + noise(at * 2.7) * .3 - 1. + _Cover - .25 * height * height);
    return s;
}
