// At a quarter of the size: keeps what is brighter than the threshold and blurs it along one axis.
uniform sampler2D picture;
#define bloom values[0]     // step between samples; threshold

vec4 pass(vec2 uv)
{
    vec3 sum = vec3(0.);
    for (int i = -4; i <= 4; i++)
    {
        sum += max(textureLod(picture, uv + bloom.xy * float(i), 0.).rgb - bloom.z, 0.) * float(5 - abs(i));
    }
    return vec4(sum / (25. * max(1. - bloom.z, .2)), 1.);
}
