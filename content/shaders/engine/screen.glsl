// Vertex stage of the passes: one triangle over the whole target.
out vec2 vUv;

void main()
{
    handOver();
    vUv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(vUv * 2. - 1., 1., 1.);
}
