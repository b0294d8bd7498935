namespace Orvin.Foundation.Core;

public interface IUpdatable
{
    /// <param name="deltaTime">Seconds since the last frame.</param>
    void Update(float deltaTime);
}
