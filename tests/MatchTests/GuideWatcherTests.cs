using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>When the hints come.</summary>
public class GuideWatcherTests : MatchTest
{
    [Fact]
    public void A_guide_that_repeats_ends_when_its_event_comes_again_and_a_login_starts_no_other()
    {
        var (watcher, told) = (GuideWatcher.Instance, new List<string>());
        void Hear(string what, Guide guide) => told.Add($"{what} {guide.Id}");
        var listener = new SceneObject("listener").Add<Image>();
        listener.Listen(watcher, nameof(watcher.OnStartGuide), (Guide guide) => Hear("start", guide));
        listener.Listen(watcher, nameof(watcher.OnStartRepeatGuide), (Guide guide) => Hear("repeat", guide));
        listener.Listen(watcher, nameof(watcher.OnEndRepeatGuide), (Guide guide) => Hear("end", guide));
        watcher.TryDoGuide(GuideEvent.GameCount, 0, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 1, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 1);
        Assert.Equal(["repeat 1", "end 1", "repeat 2", "end 2", "repeat 2", "start 3"], told);
    }
}
