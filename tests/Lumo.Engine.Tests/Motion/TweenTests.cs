/*
 * Checks tweens by letting them write _value while time advances, and counts completions in _done.
 * Each story name switches on one variation of the same basic tween. The last test is about
 * cutting text for typing and needs no time at all.
 */
namespace Lumo.Engine.Tests;

public class TweenTests : EngineTest
{
    float _value;
    int _done;

    [Theory]
    [InlineData("no length", 1)]
    [InlineData("no distance", 1)]
    [InlineData("hidden", 1)]
    [InlineData("replaced", 1)]
    [InlineData("failing setter", 1)]
    [InlineData("completed twice", 1)]
    [InlineData("killed", 0)]
    [InlineData("killed by owner", 0)]
    [InlineData("destroyed", 0)]
    public void Completion_comes_exactly_once_unless_killed_or_destroyed(string story, int completions)
    {
        AllowLogged("FormatException");
        var owner = new SceneObject("a") { Active = story != "hidden" };
        Action<float> set = v => _value = story == "failing setter" ? throw new FormatException() : v;
        var tween = Tween.To(() => _value, set, story == "no distance" ? 0 : 1, story == "no length" ? 0 : 0.5f, owner)
            .OnDone(() => _done++);
        // Even a tween without length must not finish inside the call that makes it, or OnDone
        // would be attached too late.
        Assert.Equal(0, _done);

        if (story == "replaced") To(5, 0.1f);
        if (story == "killed") tween.Kill();
        if (story == "killed by owner") Tween.KillAll(owner);
        if (story == "destroyed") EngineObject.DestroyNow(owner);
        // Completes again from within its own completion. The second handler is added to the
        // first, so _done still rises, but only once.
        if (story == "completed twice") tween.OnDone(tween.Complete).Complete();
        Advance(1);

        Assert.Equal(completions, _done);
        Assert.False(tween.Active);
    }

    /// <summary>
    /// The value runs from 10 to 20 in one second. The default ease has done three quarters at half
    /// time, hence 17.5. Back and forth counts each way as a loop: at 1.75 it is 7.5 down from 20,
    /// and after two loops it rests at 10. Adding starts each pass where the last one ended: 10,
    /// 20, 30, then 35.
    /// </summary>
    [Theory]
    [InlineData("plain", 0.5, 17.5f)]
    [InlineData("delayed", 1, 70)]
    [InlineData("relative", 0.5, 20)]
    [InlineData("reversed", 0.25, 17.5f)]
    [InlineData("relative reversed", 0, 30)]
    [InlineData("back and forth", 1.75, 12.5f)]
    [InlineData("back and forth", 5, 10)]
    [InlineData("adding", 2.5, 35)]
    public void The_value_follows_the_settings(string story, double seconds, float expected)
    {
        _value = 10;
        var tween = To(20, 1);
        if (story != "plain") tween.With(Ease.Linear);
        if (story == "delayed") tween.Delay(0.5f);
        // Changes the value during the delay. The tween must read its start when the delay ends,
        // so it is halfway from 120 to 20 at one second.
        if (story == "delayed") Tween.Call(0.2f, () => _value = 120);
        if (story.Contains("reversed")) tween.Reversed();
        if (story.Contains("relative")) tween.Relative();
        if (story == "back and forth") tween.Loops(2, LoopMode.BackAndForth);
        if (story == "adding") tween.Loops(-1, LoopMode.Add);

        Advance(seconds);

        Assert.Equal(expected, _value, 0.01f);
    }

    [Fact]
    public void Large_whole_numbers_arrive_exactly()
    {
        var coins = -3;
        // A float near this size moves in steps of 128 and would end on 1,234,567,936, so whole
        // numbers must not pass through one.
        Tween.To(() => coins, v => coins = v, 1_234_567_891, 0.1f);
        Advance(0.2);
        Assert.Equal(1_234_567_891, coins);
    }

    [Fact]
    public void Typed_text_never_cuts_tags_or_emoji()
    {
        var text = new TypedText("a<b>👍🏽c</b><sprite=2>");
        // The thumb and its skin tone count as one sign, and so does the sprite tag, which makes
        // four. A cut inside the bold part closes the tag in the first half and opens it again in
        // the second.
        Assert.Equal((4, "a<b>👍🏽</b>", "<b>c</b><sprite=2>"), (text.Count, text.First(2), text.From(2)));
    }

    Tween To(float end, float seconds) => Tween.To(() => _value, v => _value = v, end, seconds);
}
