// The sky round the camera: a panorama twice as wide as high, or without one the three colours of the air.
//! SKY TWO_SIDED
//: _MainTex texture repeat
//: _Color color #FFFFFF
//: _Rotation float 0

#stage fragment
Surface surface(Point p)
{
    vec3 d = normalize(p.place - eye.xyz);
#ifdef HAS_MainTex
    vec2 uv = vec2((atan(-d.x, -d.z) + radians(_Rotation)) / 6.2831853 + .5, clamp(acos(-d.y) / 3.1415927, .002, .998));
    return plain(textureLod(_MainTex, uv, 0.).rgb * _Color.rgb);
#else
    return plain(mix(mix(skyLow.rgb, skyMiddle.rgb, smoothstep(0., .2, d.y)), skyTop.rgb, smoothstep(.15, .7, d.y)) * _Color.rgb);
#endif
}
