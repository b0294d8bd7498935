// Frame and faces of a portal: two colours that flow upwards, and the picture of the place behind it as if seen through water.
//! CLOCK
//: _base_texture texture
//: _base_color color #4C8DF5
//: _color2 color #9B6BF2

#stage fragment
Surface surface(Point p)
{
    float wave = sin(p.place.y * 2.6 + (p.place.x + p.place.z) * 1.3 - eye.w * 1.8);
    vec3 c = mix(_base_color.rgb, _color2.rgb, .5 + .5 * wave);
#ifdef HAS_base_texture
    c = mix(texture(_base_texture, p.uv + wave * .004).rgb, c, .08 + .7 * smoothstep(.38, .62, distance(p.uv, vec2(.5))));
#endif
    return plain(c);
}
