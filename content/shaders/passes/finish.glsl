// From the drawn picture into the camera's target: smooth edges, then all effects.
uniform sampler2D picture;
uniform sampler2D glow;
uniform sampler2D table;
uniform vec4 effects[3];    // tint x brightness, contrast; saturation, vignette, bloom, share of the table; side of the table

vec4 at(vec2 uv)
{
    return textureLod(picture, uv, 0.);
}

#ifdef SMOOTH
// Finds the direction of an edge from the four corners of the pixel and blurs along it.
vec4 smoothed(vec2 uv)
{
    vec2 pixel = 1. / depthScale.zw;
    vec4 corner = vec4(at(uv + pixel * vec2(-.5, .5)).g, at(uv + pixel * .5).g, at(uv - pixel * .5).g, at(uv + pixel * vec2(.5, -.5)).g);
    vec2 along = vec2(corner.x + corner.y - corner.z - corner.w, corner.x + corner.z - corner.y - corner.w);
    float contrast = length(along);
    vec2 way = along / max(contrast, 1e-4) * pixel * .62 * smoothstep(.02, .10, contrast);
    return (at(uv + way) + at(uv - way)) * .5;
}
#endif

#ifdef TABLE
// Square slices side by side: red to the right, green down, blue from slice to slice.
vec3 looked(vec3 c)
{
    float side = effects[2].x;
    c = clamp(c, 0., 1.) * (side - 1.);
    float slice = min(floor(c.b), side - 2.);
    vec2 uv = vec2((slice * side + c.r + .5) / (side * side), 1. - (c.g + .5) / side);
    return mix(textureLod(table, uv, 0.).rgb, textureLod(table, uv + vec2(1. / side, 0.), 0.).rgb, c.b - slice);
}
#endif

vec4 pass(vec2 uv)
{
#ifdef SMOOTH
    vec4 c = smoothed(uv);
#else
    vec4 c = at(uv);
#endif
    c.a = max(c.a, step(223.5 / 255., c.a));    // the highest values are numbers of inks
#if defined(GRADE) || defined(TABLE) || defined(BLOOM)
    vec3 color = c.rgb / max(c.a, .004);
#ifdef BLOOM
    color += textureLod(glow, uv, 0.).rgb * effects[1].z;
#endif
#ifdef GRADE
    color = (color * effects[0].rgb - .5) * effects[0].w + .5;
    color = mix(vec3(dot(color, vec3(.30, .59, .11))), color, effects[1].x);
    color *= 1. - effects[1].y * smoothstep(.25, .75, distance(uv, vec2(.5)));
#endif
#ifdef TABLE
    color = mix(color, looked(color), effects[1].w);
#endif
    c.rgb = clamp(color, 0., 1.) * c.a;
#endif
    return c;
}
