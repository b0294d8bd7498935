namespace Lumo.Character;

/// <summary>Walks an avatar where its user pushes the stick, seen from the camera.</summary>
sealed class StickWalk(CharacterMovementController avatar)
{
    /// <summary>After a jump the ground lets go for so long.</summary>
    const float UngroundSeconds = 0.1f;

    Vector3 _push;

    public bool Jumps { get; set; }

    /// <summary>Faster, the harder the stick is pushed.</summary>
    public float TurnSeconds => Walks
        ? avatar._orientationDamping / (_push.Length() / avatar.moveActivationThreshold)
        : avatar._stationaryOrientationDamping;

    bool Walks => _push.Length() >= avatar.moveActivationThreshold;

    public void Push(Vector2 amount)
    {
        var up = avatar.Motor.Up;
        var view = Camera.Main.OrNull()?.Node;
        var ahead = Flat(view ? view.Forward : Vector3.UnitZ);
        if (ahead == Vector3.Zero) ahead = Flat(view!.Up);
        _push = Vector3.Transform(new Vector3(amount.X, 0, amount.Y), Maths.Look(ahead, up));
        if (_push != Vector3.Zero) avatar.TargetRotation = Maths.ToAngles(Maths.Look(_push, up));

        Vector3 Flat(Vector3 direction) => direction - up * Vector3.Dot(direction, up);
    }

    public Vector3 Velocity(Vector3 velocity, float dt)
    {
        var (motor, stands) = (avatar.Motor, avatar.Motor.Ground.Stable);
        avatar.IsMoving = stands && Walks;

        // What the last step has left of the speed: nobody marches on the spot before a wall.
        avatar.Animation.CharacterMove((stands ? velocity : velocity with { Y = 0 }).Length());
        velocity = stands ? OnGround(velocity, dt) : InAir(velocity, dt);
        if (!Jumps || !motor.Ground.Any) return velocity;

        motor.Unground(UngroundSeconds);
        avatar.PlayJump();
        return velocity + (stands ? motor.Up : motor.Ground.Normal) * avatar.JumpSpeed
            - motor.Up * Vector3.Dot(velocity, motor.Up);
    }

    Vector3 OnGround(Vector3 velocity, float dt)
    {
        var (motor, normal) = (avatar.Motor, avatar.Motor.Ground.Normal);
        velocity = motor.AlongSurface(velocity, normal) * velocity.Length();
        var goal = Walks
            ? motor.AlongSurface(_push, normal) * (_push.Length() * avatar.maxStableMoveSpeed) : Vector3.Zero;
        return Vector3.Lerp(velocity, goal, 1 - MathF.Exp(-avatar._stableMovementSharpness * dt));
    }

    Vector3 InAir(Vector3 velocity, float dt)
    {
        var (up, ground) = (avatar.Motor.Up, avatar.Motor.Ground);
        if (_push != Vector3.Zero)
        {
            var goal = _push * avatar._maxAirMoveSpeed;

            // No pushing up a slope that is too steep to stand on.
            if (ground.Any) goal = Across(goal, Vector3.Cross(Vector3.Cross(up, ground.Normal), up));
            velocity += Across(goal - velocity, avatar.Gravity) * (avatar._airAccelerationSpeed * dt);
        }

        return (velocity + avatar.Gravity * dt) / (1 + avatar._drag * dt);
    }

    /// <summary>What is left of a vector in the plane across a direction.</summary>
    static Vector3 Across(Vector3 vector, Vector3 direction) => direction == Vector3.Zero
        ? vector
        : vector - direction * (Vector3.Dot(vector, direction) / direction.LengthSquared());
}
