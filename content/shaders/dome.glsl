// The painted sky of a place and its clouds: behind everything else, without fog.
//! SKY
//? _BLEND_ON BLEND
//: _MainTex texture
//: _BaseColor color #FFFFFF

#stage fragment
Surface surface(Point p)
{
    Surface s = plain(p.color.rgb * _BaseColor.rgb);
#ifdef HAS_MainTex
    vec4 t = texture(_MainTex, p.uv);
    s.color *= t.rgb;
    s.alpha = t.a;
#endif
    return s;
}
