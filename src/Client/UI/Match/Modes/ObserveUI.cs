using Common;
using Engine;

namespace Client;

/// <summary>Lets the player watch other players who are still in the match. A tap anywhere switches to the next one.</summary>
public abstract class ObserveUI : Component
{
    /// <summary>Seconds until the camera moves to another player.</summary>
    public int mySwitchCameraTime = 2;
    public bool myCanSeeEnermy;

    /// <summary>Shows the name of the watched player.</summary>
    public Text? myNameText;

    /// <summary>A mark on the floor below the watched character.</summary>
    public SceneObject? myMarkPrefab;

    /// <summary>Also switches to the next player, for use without a pointer.</summary>
    public Button myNextBtn;

    /// <summary>Elements that are hidden while the player is watching.</summary>
    public SceneObject[] myHiddenObjs = [];

    SceneObject? mark;
    CharacterEntity? markedCharacter;

    /// <summary>Entity ID of the watched character.</summary>
    public int myObserveId { get; protected set; }

    protected abstract List<CharacterEntity> Candidates { get; }

    protected override void WhenCreated()
    {
        UGUIEventListener.Get(Obj).onClick += _ => ObserveUIClickHandler();
        myNextBtn.Clicked += ObserveUIClickHandler;
    }

    protected override void WhenEnabled() => Hide(true);

    protected override void WhenDisabled()
    {
        mark.OrNull()?.Destroy();
        Hide(false);
    }

    /// <summary>Hides the mark while the watched character is knocked out, because the character itself disappears.</summary>
    protected override void EachFrame() => mark.OrNull()?.Active = !markedCharacter!.IsRunning(MyActionType.Die);

    void Hide(bool hidden)
    {
        foreach (var obj in myHiddenObjs)
            if (obj.IsAlive()) obj.Active = !hidden;
    }

    public void StartObserve(int id)
    {
        if (GameObjectManager.Instance?.GetObject(id) is not { } watched) return;
        FollowCameraController.Instance!.Observe(watched.Obj, null);
        mark.OrNull()?.Destroy();
        if (watched is not MyCharacter { myCharacterEntity: { } character }) return;
        var colour = GameUIRoot.Instance!.GetFactionUIColor(character.Faction);
        var name = UIUtils.ColorText(colour, DisplayName.Of(character));
        myNameText?.Content = LanguageManager.Instance.FormatText("msg_watching", name);
        (mark, markedCharacter) = (myMarkPrefab?.Copy(watched.Obj), character);
        if (mark?.FindInChildren<SpriteRenderer>() is { } ring) ring.Colour = colour;
    }

    public void StopObserve()
    {
        this.StopRoutines();
        mark.OrNull()?.Destroy();
        if (FollowCameraController.Instance is { } camera) camera.StopObserve();
    }

    protected virtual void ObserveUIClickHandler()
    {
        myObserveId = FindNextLivePlayer(myObserveId);
        if (myObserveId > 0) StartObserve(myObserveId);
    }

    /// <summary>
    /// Returns the next candidate after <paramref name="current"/> that is still playing, or -1 if there is no other one.
    /// </summary>
    protected virtual int FindNextLivePlayer(int current)
    {
        var candidates = Candidates;
        var start = candidates.FindIndex(character => character.Id == current);
        // If the current character isn't a candidate, all candidates have to be checked, otherwise all but the current one.
        var others = start < 0 ? candidates.Count : candidates.Count - 1;
        for (var i = 1; i <= others; i++)
        {
            var next = candidates[(start + i) % candidates.Count];
            if (next.IsPlaying) return next.Id;
        }
        return -1;
    }
}
