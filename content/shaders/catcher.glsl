// A floor that is not seen: the shadows that fall on it darken the backdrop.
//! HOLLOW

#stage fragment
Surface surface(Point p)
{
    return plain(vec3(1.));
}
