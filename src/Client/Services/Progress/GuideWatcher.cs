using Common;

namespace Client;

/// <summary>Reports which guides start and end as the player makes progress.</summary>
public sealed class GuideWatcher
{
    /// <summary>Guides that stay active until their event occurs again.</summary>
    readonly Dictionary<GuideEvent, List<Guide>> repeatingGuides = [];

    public static GuideWatcher Instance { get; } = new();

    public event Action<Guide>? OnStartGuide, OnStartRepeatGuide, OnEndRepeatGuide;

    /// <summary>Raised when the player's record is replaced, so that guides shown for the old one are removed.</summary>
    public event Action? OnResetGuide;

    public void Init()
    {
        CurrentPlayer.Subscribe(player =>
        {
            player.OnLevelUpdate += _ => TryDoGuide(GuideEvent.Level, player.Level);
            player.OnRankUpdate += _ => TryDoGuide(GuideEvent.Rank, player.Rank);
            player.OnGameDataUpdate += () => TryDoGuide(GuideEvent.GameCount, player.DataEndCount);
            OnResetGuide?.Invoke();
            TryDoGuide(GuideEvent.GameCount, player.DataEndCount, onlyRepeat: true);
        });
        MyEventManager.OnEnterGame += () =>
        {
            if (MeManager.MainGame?.Info.NormalGame == true) TryDoGuide(GuideEvent.GameStart, MeManager.MainPlayer!.DataEndCount + 1);
        };
    }

    /// <param name="onlyRepeat">Whether to skip guides that are shown only once, because a new login must not repeat them.</param>
    public void TryDoGuide(GuideEvent guideEvent, int value, bool onlyRepeat = false)
    {
        if (repeatingGuides.Remove(guideEvent, out var endedGuides))
            foreach (var guide in endedGuides) OnEndRepeatGuide?.Invoke(guide);
        foreach (var guide in GuideTable.Instance.GetGuides(guideEvent, value))
            if (guide.Repeat)
            {
                repeatingGuides.TryAdd(guideEvent, []);
                repeatingGuides[guideEvent].Add(guide);
                OnStartRepeatGuide?.Invoke(guide);
            }
            else if (!onlyRepeat) OnStartGuide?.Invoke(guide);
    }
}
