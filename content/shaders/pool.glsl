// A pool of light on the floor around the origin, with the dusk that gathers under whoever stands in it.
//! BLEND UNLIT
//: _Dusk color #7A6A9E

#stage fragment
Surface surface(Point p)
{
    float away = length(p.place.xz) * 1.22;
    float ring = 1. - smoothstep(0., .012, abs(away - .56));
    float light = max(.42 * smoothstep(.1, .55, away) * (1. - smoothstep(.55, .57, away)), .8 * ring)
        + .2 * step(.56, away) * (1. - smoothstep(.56, .85, away));
    float dusk = .3 * (1. - smoothstep(.04, .33, away));
    Surface s = plain(mix(vec3(1.), _Dusk.rgb, dusk / max(dusk + light, .001)));
    s.alpha = min(dusk + light, 1.);
    return s;
}
