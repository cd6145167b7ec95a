using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>When guide hints start and end.</summary>
public class GuideWatcherTests : MatchTest
{
    [Fact]
    public void A_repeating_guide_ends_at_its_next_event_and_a_login_starts_only_repeating_ones()
    {
        var (watcher, events) = (GuideWatcher.Instance, new List<string>());
        void Log(string change, Guide guide) => events.Add($"{change} {guide.Id}");
        var listener = new SceneObject("listener").Add<Image>();
        listener.Listen(watcher, nameof(watcher.OnStartGuide), (Guide guide) => Log("start", guide));
        listener.Listen(watcher, nameof(watcher.OnStartRepeatGuide), (Guide guide) => Log("repeat", guide));
        listener.Listen(watcher, nameof(watcher.OnEndRepeatGuide), (Guide guide) => Log("end", guide));
        watcher.TryDoGuide(GuideEvent.GameCount, 0, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 3, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 4, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 4);
        Assert.Equal(["repeat 1", "end 1", "repeat 4", "end 4", "start 5"], events);
    }
}
