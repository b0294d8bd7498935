// Stands in for every material while the shadow map is drawn.
//! UNLIT

#stage fragment
Surface surface(Point p)
{
    return plain(vec3(0.));
}
