// Fur from shells: y of the second coordinates is the height of a shell from 0 to 1. Hairs thin out and lighten upwards.
//! FIGURE TOON CUT
//: _MainTex texture repeat
//: _BaseColor color #FFFFFF
//: _Density float 90

#stage fragment
Surface surface(Point p)
{
    vec2 cell = p.uv * _Density;
    float tall = .5 + .5 * fract(sin(dot(floor(cell), vec2(12.9898, 78.233))) * 43758.5453);
    Surface s = plain(over(vec3(1.), texture(_MainTex, p.uv), vec4(1.)) * _BaseColor.rgb * (.72 + .28 * p.uv2.y));
    s.alpha = step(length(fract(cell) - .5), .75 * (1. - p.uv2.y / tall));
    s.edge = vec2(-.2, .5);
    return s;
}
