// The sky round the camera: a panorama, or without one the three colours of the air.
// A picture that repeats round the horizon and covers fewer degrees of height is sharper; its edge rows fill the rest.
//! SKY TWO_SIDED
//: _MainTex texture repeat
//: _Color color #FFFFFF
//: _Rotation float 0
//: _Repeats float 1
//: _Height float 180

#stage fragment
Surface surface(Point p)
{
    vec3 d = normalize(p.place - eye.xyz);
#ifdef HAS_MainTex
    vec2 uv = vec2((atan(-d.x, -d.z) + radians(_Rotation)) / 6.2831853 * _Repeats, asin(d.y) / radians(_Height)) + .5;
    uv.y = clamp(uv.y, .002, .998);
    return plain(textureLod(_MainTex, uv, 0.).rgb * _Color.rgb);
#else
    return plain(mix(mix(skyLow.rgb, skyMiddle.rgb, smoothstep(0., .2, d.y)), skyTop.rgb, smoothstep(.15, .7, d.y)) * _Color.rgb);
#endif
}
