// Hair: colour from root to tip, strands from a grey picture, layers of gloss and dark. Without a gloss picture a band of
// light slides over the head with the view. Second coordinates: 0 root to 1 tip, chance number of the strand.
//! FIGURE TOON
//: _MainTex texture repeat
//: _MainColor color #8F5B3E
//: _StartColor color #8F5B3E00
//: _EndColor color #8F5B3E00
//: _StartReach float 0.2
//: _EndReach float 0.3
//: _DetailMix float 0.5
//: _RimLift float 0.35
//: _OutlineWidth float 0.4
//: _OutlineColor color #8A5648
//: _GlossTex texture repeat
//: _GlossColor color #FFFFFF66
//: _GlossTex2 texture repeat
//: _GlossColor2 color #FFFFFF66
//: _DarkenTex texture repeat
//: _DarkenColor color #00000066
//: _DarkenTex2 texture repeat
//: _DarkenColor2 color #00000066

#stage layers
// The colour of the hair is multiplied by alpha, then the rest is added.
vec4 lay(vec4 below, vec4 layer, vec4 tint)
{
    return vec4(over(below.rgb, layer, tint), below.a * (1. - layer.a * tint.a));
}

vec4 layers(vec2 uv)
{
    vec4 c = vec4(0., 0., 0., mix(1., texture(_MainTex, uv).r, _DetailMix * 2. * SET_MainTex));
    c = lay(c, texture(_DarkenTex, tiled(uv, _DarkenTex_ST)), _DarkenColor);
    c = lay(c, texture(_DarkenTex2, tiled(uv, _DarkenTex2_ST)), _DarkenColor2);
    c = lay(c, texture(_GlossTex, tiled(uv, _GlossTex_ST)), _GlossColor);
    return lay(c, texture(_GlossTex2, tiled(uv, _GlossTex2_ST)), _GlossColor2);
}

#stage vertex
void vertex(inout Point p)
{
    float root = (1. - smoothstep(0., _StartReach * 1.3 + .001, p.uv2.x)) * min(_StartReach * 20., 1.);
    float tip = (1. - smoothstep(0., _EndReach * 1.3 + .001, 1. - p.uv2.x)) * min(_EndReach * 20., 1.);
    vec3 c = mix(mix(_MainColor.rgb, _StartColor.rgb, root * _StartColor.a), _EndColor.rgb, tip * _EndColor.a);
    p.color.rgb = c * (1.09 + (p.uv2.y - .5) * .14 * _DetailMix);
    p.extra.x = p.uv.y - .842 - .07 * normalize(eye.xyz - p.place).y + (p.uv2.y - .5) * .008;
}

#stage fragment
Surface surface(Point p)
{
    vec4 t = texture(_Layers, p.uv);
    Surface s = plain(p.color.rgb * t.a + t.rgb);
    s.shade = vec3(.90, .90, 1.04);
    s.edge = vec2(.08, .28);
    s.rim = _RimLift * .55;
    float across = abs(p.uv.x - .5) * 2.;
    float band = (1. - smoothstep(.007, .012, abs(p.extra.x) + across * across * .008)) * (1. - smoothstep(.45, .85, p.turned));
    s.color += (s.color * .14 + .07) * band * (1. - SET_GlossTex);
    return s;
}
