// A premultiplied picture as it is; shows canvases that stand in the world.
//! BLEND TWO_SIDED UNLIT
//: _MainTex texture

#stage fragment
Surface surface(Point p)
{
    vec4 t = texture(_MainTex, tiled(p.uv, _MainTex_ST));
    Surface s = plain(t.rgb / max(t.a, .004));
    s.alpha = t.a;
    return s;
}
