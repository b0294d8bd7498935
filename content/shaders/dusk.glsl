// The dusk that gathers on the floor under whoever stands at the origin.
//! BLEND UNLIT
//: _Dusk color #5E5274

#stage fragment
Surface surface(Point p)
{
    Surface s = plain(_Dusk.rgb);
    s.alpha = .4 * (1. - smoothstep(.03, .28, length(p.place.xz)));
    return s;
}
