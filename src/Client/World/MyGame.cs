using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Turns the record of the match into a running scene, and knows who plays in it.</summary>
public class MyGame : Component
{
    readonly Dictionary<int, SceneObject> myDebugCharacters = [];

    public static MyGame? Instance { get; private set; }

    public event Action? OnInit;

    /// <summary>Players and robots come and go; monsters don't count.</summary>
    public event Action<CharacterEntity>? OnCharacterAppear, OnCharacterDisappear;

    /// <summary>Friends are those of the local player's side.</summary>
    public event Action<CharacterEntity>? OnFriendAppear, OnFriendDisappear, OnEnemyAppear, OnEnemyDisappear;

    public MiniMapInfo myMiniMapInfo = new();

    /// <summary>What only helps those who make the scene.</summary>
    public SceneObject? myHelpObj, myGridTerrainObj;

    // How the interface shows the characters.
    public bool ShowMonsterName, ShowLevel, ShowTargetPanel = true, UseSeparateEnemyColor;

    /// <summary>From this level on everybody can see where somebody is.</summary>
    public int myBossLevel = 1;

    /// <summary>Marks where the server sees the characters; without it nothing is marked.</summary>
    public SceneObject? myDebugCharacterPrefab;

    public Bgm? myBgm;

    /// <summary>Tells that the time of waiting for the others is over.</summary>
    public UISound? myWaitEndSound;

    public bool myInited { get; private set; }

    /// <summary>What the own toy can do where he stands, as his button says it. It may be offered before there is a button.</summary>
    internal string? OfferedAction { get; set; }

    /// <summary>In the order in which they appeared.</summary>
    public List<CharacterEntity> myCharacters { get; } = [];
    public List<CharacterEntity> myFriendCharacters { get; } = [];
    public List<CharacterEntity> myEnemyCharacters { get; } = [];

    protected override void WhenCreated()
    {
        Instance = this;
        myHelpObj?.Active = false;
        myGridTerrainObj?.Active = false;
    }

    protected override void WhenStarted() => InitGame();

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        ClearListener();
    }

    /// <summary>Shows the match that the client has entered. Once is enough.</summary>
    public void InitGame()
    {
        if (myInited || MeManager.MainGame is not { } game)
        {
            LogUtils.Error("InitGame duplicate");
            return;
        }
        // Messages that have waited for the scene may be about the own character.
        game.DelayMessageList.Insert(0, SetLocalCharacter);
        game.Apply();
        InitImpl();
        if (MeManager.MainCharacterEntity == null) OperClientReady.DoOperation();
        myInited = true;
        // A piece of the interface that fails takes no other along.
        SafeInvoke.Raise(OnInit, static listener => listener(), $"{GetType().Name} {nameof(InitGame)} {nameof(OnInit)}");
        foreach (var entity in game.EntityDict.Values.ToArray()) Appear(entity);
        this.Listen(game, nameof(game.OnAddEntity), Appear);
        this.Listen(game, nameof(game.OnRemoveEntity), Disappear);
    }

    protected virtual void InitImpl() { }

    static void SetLocalCharacter()
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        MeManager.Instance.MyCharacter = GameObjectManager.Instance?.Find<MyCharacter>(me.Id);
    }

    void Appear(GameEntity entity)
    {
        if (entity is not CharacterEntity { IsParticipant: true } character) return;
        myCharacters.Add(character);
        OnCharacterAppear?.Invoke(character);
        var isFriend = character.Faction == MeManager.Faction;
        (isFriend ? myFriendCharacters : myEnemyCharacters).Add(character);
        (isFriend ? OnFriendAppear : OnEnemyAppear)?.Invoke(character);
    }

    void Disappear(int id)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is not { } character) return;
        if (myCharacters.Remove(character)) OnCharacterDisappear?.Invoke(character);
        // He may have changed sides since he came.
        if (myFriendCharacters.Remove(character)) OnFriendDisappear?.Invoke(character);
        if (myEnemyCharacters.Remove(character)) OnEnemyDisappear?.Invoke(character);
    }

    // ---- questions of the mini map

    public virtual bool MiniMapCanShow(CharacterEntity character)
    {
        if (MeManager.MainCharacterEntity == null) return true;
        if (character.MyCharacter is not { Visible: true } shown) return false;
        if (character.Faction == MeManager.Faction || AllFriendDie() || IsBoss(character)) return true;
        // Friends see him.
        foreach (var friend in myFriendCharacters)
        {
            if (friend.MyCharacter is not { } other) continue;
            if (Vector3.Distance(other.Obj.Position, shown.Obj.Position) <= myMiniMapInfo.myViewRange) return true;
        }
        return false;
    }

    public virtual bool IsBoss(CharacterEntity character) => character.Level >= myBossLevel;

    public static bool AllFriendDie() =>
        Instance?.myFriendCharacters.TrueForAll(static friend => friend.MyCharacter?.myActionAgent.IsCurrentDie == true) ?? true;

    // ---- what messages call

    /// <summary>Marks where the server sees characters, by the numbers of their entities.</summary>
    public void UpdateDebugCharacterPos(Dictionary<int, Vector3> places)
    {
        if (myDebugCharacterPrefab == null) return;
        foreach (var (id, place) in places)
        {
            if (!myDebugCharacters.ContainsKey(id)) myDebugCharacters[id] = myDebugCharacterPrefab.Copy();
            myDebugCharacters[id].Position = place;
        }
        foreach (var id in myDebugCharacters.Keys.Except(places.Keys).ToArray())
        {
            myDebugCharacters[id].Destroy();
            myDebugCharacters.Remove(id);
        }
    }

    public void DoOnWaitEnd() => myWaitEndSound?.Play();

    public void ClearListener() => OnInit = null;
}
