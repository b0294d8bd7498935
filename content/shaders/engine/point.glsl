// A corner of a mesh in the vertex stage, a pixel of it in the fragment stage; in the world.
struct Point
{
    vec3 place;
    vec3 normal;
    vec2 uv;
    vec2 uv2;
    vec4 color;
    vec4 extra;             // free for a shader's vertex(), as is `more`
    vec4 more;
    float pull;             // drawn so many metres nearer to the camera
    float lit;              // fragment stage: cosine to the light of figures
    float turned;           // fragment stage: 0 facing the camera, 1 edge on, 2 seen from behind
};

#ifdef VERTEX
uniform vec4 placed[3];     // rows of the matrix into the world; for a skinned mesh, the place of its first bone

#define PASSED out
#else
#define PASSED in
#endif

// What a shader does not read is dropped when it is linked.
PASSED vec3 vPlace;
PASSED vec3 vNormal;
PASSED vec2 vUv;
PASSED vec2 vUv2;
PASSED vec4 vColor;
PASSED vec4 vExtra;
PASSED vec4 vMore;
PASSED vec2 vTone;
PASSED float vFog;

struct Surface
{
    vec3 color;
    float alpha;
    vec3 shade;             // toon light: tint of the shaded side, never grey
    vec2 edge;              // toon light: the cosines between which shade turns into light
    float rim;
    vec3 glow;              // added after the light
};

Surface plain(vec3 color)
{
    return Surface(color, 1., vec3(.94, .96, 1.08), vec2(.04, .20), .13, vec3(0.));
}
