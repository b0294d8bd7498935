/*
 * Asserts that a call throws exactly FrameworkException with the given message.
 */
namespace Orvin.Foundation.Tests;

static class Misuse
{
    public static void Refused(string message, Action call) =>
        Assert.Equal(message, Assert.Throws<FrameworkException>(call).Message);
}
