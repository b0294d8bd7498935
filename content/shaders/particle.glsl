// Small pictures turned to the camera: the second coordinates spread each corner across the view. Without a picture a soft dot.
//! BLEND TWO_SIDED UNLIT
//: _MainTex texture

#stage vertex
void vertex(inout Point p)
{
    p.place += eyeRight.xyz * p.uv2.x + eyeUp.xyz * p.uv2.y;
}

#stage fragment
Surface surface(Point p)
{
#ifdef HAS_MainTex
    vec4 t = texture(_MainTex, p.uv);
#else
    vec4 t = vec4(1., 1., 1., 1. - smoothstep(.15, .5, distance(p.uv, vec2(.5))));
#endif
    Surface s = plain(p.color.rgb * t.rgb);
    s.alpha = p.color.a * t.a;
    return s;
}
