namespace Lumo;

/// <summary>How the device is held, in the frame of the world.</summary>
static class DeviceGyro
{
    public static Quaternion Attitude
    {
        get
        {
            var held = Sensors.Attitude;
            return new Quaternion(held.X, held.Y, -held.Z, -held.W);
        }
    }
}
