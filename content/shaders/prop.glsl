// Scenery: colour and light are baked into the corners, the light on the ground into one picture on the second coordinates.
// 1 - alpha of a corner tells how far the wind moves it; the corners of tufts are spread across the view.
//? _CUT_ON CUT
//? _BLEND_ON BLEND
//? _WIND_ON CLOCK
//? _TUFT_ON
//: _MainTex texture repeat
//: _LightTex texture
//: _BaseColor color #FFFFFF
//: _EmissionColor color #000000

#stage vertex
void vertex(inout Point p)
{
#ifdef _TUFT_ON
    p.place += eyeRight.xyz * p.uv2.x + eyeUp.xyz * p.uv2.y;
#endif
#ifdef _WIND_ON
    p.place.xz += (1. - p.color.a) * .05 * vec2(sin(eye.w * 1.7 + p.place.x * .9 + p.place.y), cos(eye.w * 1.3 + p.place.z * .8));
#endif
    p.color.rgb *= _BaseColor.rgb;
    p.uv = tiled(p.uv, _MainTex_ST);
}

#stage fragment
Surface surface(Point p)
{
    Surface s = plain(p.color.rgb);
    s.alpha = _BaseColor.a;
#ifdef HAS_MainTex
    vec4 t = texture(_MainTex, p.uv);
    s.color *= t.rgb;
    s.alpha *= t.a;
#endif
#ifdef HAS_LightTex
    s.color *= texture(_LightTex, vec2(p.uv2.x, 1. - p.uv2.y)).rgb;
#endif
    s.glow = _EmissionColor.rgb;
    return s;
}
