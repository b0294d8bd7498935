// Frame and faces of a portal: two colours that flow upwards, and the picture of the place behind it as if seen through water.
//! CLOCK
//: _base_texture texture
//: _base_color color #4C8DF5
//: _color2 color #9B6BF2
//: _picture_center vector 0 0 0 0
//: _picture_across vector 0 0 0 0

#stage fragment
Surface surface(Point p)
{
    float wave = sin(p.place.y * 2.6 + (p.place.x + p.place.z) * 1.3 - eye.w * 1.8);
    vec3 c = mix(_base_color.rgb, _color2.rgb, .5 + .5 * wave);
#ifdef HAS_base_texture
    // The faces have no coordinates of their own; w is what one metre is of the picture.
    vec3 away = p.place - _picture_center.xyz;
    vec2 at = .5 + vec2(dot(away, _picture_across.xyz), away.y) * _picture_center.w;
    c = mix(texture(_base_texture, at + wave * .004).rgb, c, .08 + .7 * smoothstep(.38, .62, distance(at, vec2(.5))));
#endif
    return plain(c);
}
