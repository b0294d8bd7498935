// Clothes and accessories. Second coordinates: number of the colour, number of the print's colour.
// Picture: red = light (0 lies in shade), green = print as a distance field. Pattern n lies on colour n.
//! FIGURE TOON
//: _MainTex texture
//: _Metre float 0.8
//: _OutlineWidth float 0.4
//: _OutlineColor color #6E5A6A
//: _Color1 color #FFFFFF
//: _Color2 color #FFFFFF
//: _Color3 color #FFFFFF
//: _Color4 color #FFFFFF
//: _Color5 color #FFFFFF
//: _Color6 color #FFFFFF
//: _Color7 color #FFFFFF
//: _Color8 color #FFFFFF
//: _Color9 color #FFFFFF
//: _SpecularColor1 color #000000
//: _SpecularColor2 color #000000
//: _SpecularColor3 color #000000
//: _SpecularColor4 color #000000
//: _SpecularColor5 color #000000
//: _SpecularColor6 color #000000
//: _SpecularColor7 color #000000
//: _SpecularColor8 color #000000
//: _SpecularColor9 color #000000
//: _Pattern1 texture repeat
//: _PatternColor1 color #FFFFFF
//: _Pattern2 texture repeat
//: _PatternColor2 color #FFFFFF
//: _Pattern3 texture repeat
//: _PatternColor3 color #FFFFFF
//: _Pattern4 texture repeat
//: _PatternColor4 color #FFFFFF

#stage vertex
void vertex(inout Point p)
{
    ivec2 number = clamp(ivec2(p.uv2 + .5), 1, 9) - 1;
    vec4 shine = values[INDEX_SpecularColor1 + number.x];
    p.extra = vec4(values[INDEX_Color1 + number.y].rgb, float(number.x + 1));
    p.color.rgb *= values[INDEX_Color1 + number.x].rgb;
    p.more = vec4(shine.rgb * shine.a, dot(p.normal, normalize(key.xyz + normalize(eye.xyz - p.place))));
}

#stage fragment
vec3 patterned(vec3 ground, Point p, float number, sampler2D pattern, vec4 scaleOffset, vec4 tint)
{
    tint.a *= step(abs(p.extra.w - number), .5);
    return over(ground, texture(pattern, tiled(p.uv / (_Metre * .12), scaleOffset)), tint);
}

Surface surface(Point p)
{
    Surface s = plain(p.color.rgb);
#ifdef HAS_Pattern1
    s.color = patterned(s.color, p, 1., _Pattern1, _Pattern1_ST, _PatternColor1);
#endif
#ifdef HAS_Pattern2
    s.color = patterned(s.color, p, 2., _Pattern2, _Pattern2_ST, _PatternColor2);
#endif
#ifdef HAS_Pattern3
    s.color = patterned(s.color, p, 3., _Pattern3, _Pattern3_ST, _PatternColor3);
#endif
#ifdef HAS_Pattern4
    s.color = patterned(s.color, p, 4., _Pattern4, _Pattern4_ST, _PatternColor4);
#endif
#ifdef HAS_MainTex
    vec2 t = texture(_MainTex, p.uv).rg;
    s.color = mix(s.color, p.extra.rgb, smoothstep(.42, .58, t.g)) * mix(vec3(.80, .75, .85), vec3(1.), t.r);
#endif
    s.glow = p.more.rgb * (.45 * smoothstep(.93, .97, p.more.w));
    return s;
}
