// A new colour spreads from a point behind a bright ring.
//! CLOCK
//: _BaseColor color #FFFFFF
//: _RippleColor color #FFFFFF
//: _RippleCenter vector 0 0 0 0
//: _RippleStartTime float -1000

#stage fragment
Surface surface(Point p)
{
    float ahead = distance(p.place, _RippleCenter.xyz) - (eye.w - _RippleStartTime) * 1.2;
    Surface s = plain(p.color.rgb * mix(_RippleColor.rgb, _BaseColor.rgb, smoothstep(-.08, .08, ahead)));
    s.glow = vec3(.3 * (1. - smoothstep(0., .07, abs(ahead))));
    return s;
}
