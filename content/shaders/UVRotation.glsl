// A picture turned about its middle, for camera frames that arrive on their side.
//! TWO_SIDED UNLIT
//: _MainTex texture
//: _Rotation float 90

#stage fragment
Surface surface(Point p)
{
    float c = cos(radians(_Rotation)), s = sin(radians(_Rotation));
    return plain(texture(_MainTex, mat2(c, -s, s, c) * (p.uv - .5) + .5).rgb);
}
