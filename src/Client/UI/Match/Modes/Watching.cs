using Common;
using Engine;

namespace Client;

/// <summary>Looks at the match through the camera of somebody who still plays. A tap anywhere goes on to the next one.</summary>
public abstract class ObserveUI : Component
{
    /// <summary>Seconds before the camera goes to the first one.</summary>
    public int mySwitchCameraTime = 2;
    public bool myCanSeeEnermy;

    /// <summary>Tells whom the player watches.</summary>
    public Text? myNameText;

    /// <summary>Lies on the floor below him.</summary>
    public SceneObject? myMarkPrefab;

    /// <summary>Goes on to the next one, too, for whoever has no pointer.</summary>
    public Button myNextBtn;

    /// <summary>Gives way to what watching shows.</summary>
    public SceneObject[] myHiddenObjs = [];

    SceneObject? mark;

    /// <summary>The number of who is watched.</summary>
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
        mark = myMarkPrefab?.Copy(watched.Obj);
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

    /// <summary>The next one who stands and is there, after somebody; -1 if there is none but him.</summary>
    protected virtual int FindNextLivePlayer(int current)
    {
        var all = Candidates;
        var from = all.FindIndex(character => character.Id == current);
        // Whoever isn't among them can't be found again: then all are looked at.
        var others = from < 0 ? all.Count : all.Count - 1;
        for (var i = 1; i <= others; i++)
        {
            var next = all[(from + i) % all.Count];
            if (next.IsPlaying) return next.Id;
        }
        return -1;
    }
}

/// <summary>Whoever is knocked out and has to wait watches a friend, people before robots; enemies only when no friend stands.</summary>
public sealed class ArenaObserveUI : ObserveUI
{
    /// <summary>The own toy.</summary>
    public Image? myFace;

    /// <summary>Seconds for which he who is watched has been out, too.</summary>
    float targetOutSeconds;

    protected override List<CharacterEntity> Candidates
    {
        get
        {
            var all = MyGame.Instance!.myCharacters;
            if (myCanSeeEnermy || MyGame.AllFriendDie()) return all;
            return all.FindAll(static character => character.Faction == MeManager.Faction);
        }
    }

    /// <summary>The own toy is out.</summary>
    public void Open(MyGameObject? killer)
    {
        Obj.Active = true;
        Init(killer?.myEntity?.Id ?? 0);
    }

    /// <summary>The own toy is back, if it was out.</summary>
    public void Close()
    {
        if (!Obj.Active) return;
        StopObserve();
        Obj.Active = false;
    }

    public void Init(int killerId)
    {
        this.StopRoutines();
        myFace?.Sprite = ResourceManager.LoadSprite(MeManager.MainCharacterEntity!.Info.Icon);
        myNameText?.Content = MeRelivePanel.GetKillerText(GameObjectManager.Instance?.GetObject(killerId));
        var person = Candidates.Find(static toy => !toy.IsRobot && toy != MeManager.MainCharacterEntity && toy.IsPlaying);
        myObserveId = person?.Id ?? FindNextLivePlayer(0);
        if (myObserveId > 0) this.After(mySwitchCameraTime, () => StartObserve(myObserveId));
    }

    /// <summary>There is nothing to see of somebody who doesn't come back.</summary>
    protected override void EachFrame()
    {
        var watched = GameObjectManager.Instance?.Find<MyCharacter>(myObserveId);
        if (watched?.myCharacterEntity?.IsPlaying == true)
        {
            targetOutSeconds = 0;
            return;
        }
        targetOutSeconds += Time.Delta;
        if (targetOutSeconds > mySwitchCameraTime && FindNextLivePlayer(myObserveId) > 0) ObserveUIClickHandler();
    }

    protected override int FindNextLivePlayer(int current) =>
        base.FindNextLivePlayer(current < 1 ? MeManager.MainCharacterEntity!.Id : current);
}

/// <summary>The view of somebody who only watches.</summary>
public sealed class GameObserveUI : ObserveUI
{
    public Button myExitBtn;

    public static GameObserveUI? Instance { get; private set; }

    protected override List<CharacterEntity> Candidates =>
        [.. MeManager.MainGame!.GetEntities<CharacterEntity>()
            .Where(static character => character.IsParticipant)
            .Where(character => myCanSeeEnermy || character.Faction == MeManager.Faction)];

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
        myExitBtn.Clicked += LobbyManager.Instance.ExitObserveGame;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Init(int characterId)
    {
        myObserveId = characterId;
        StartObserve(characterId);
    }
}
