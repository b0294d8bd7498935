namespace Lumo.Engine.Tests.Render;

public class CrewTests : StageTest
{
    [Fact]
    public void Every_job_is_done_once_and_a_failure_reaches_the_main_thread()
    {
        Crew.Start(9, (job, _) => ArgumentOutOfRangeException.ThrowIfEqual(job, 5));
        Assert.Throws<ArgumentOutOfRangeException>(() => Crew.Await(5));
        Crew.Finish();

        for (var count = 0; count < 200; count++)
        {
            var done = new int[count];
            Crew.Start(count, (job, _) => Interlocked.Increment(ref done[job]));
            if (count > 0) Crew.Await(count / 2);
            Crew.Finish();
            Assert.All(done, times => Assert.Equal(1, times));
        }
    }
}
