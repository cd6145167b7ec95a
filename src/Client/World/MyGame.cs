using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Starts the scene of the match that the client has entered, and keeps track of the characters in it.</summary>
public class MyGame : Component
{
    readonly Dictionary<int, SceneObject> myDebugCharacters = [];

    public static MyGame? Instance { get; private set; }

    public event Action? OnInit;

    /// <summary>Raised for players and robots, but not for monsters.</summary>
    public event Action<CharacterEntity>? OnCharacterAppear, OnCharacterDisappear;

    /// <summary>Friends are the characters on the local player's side.</summary>
    public event Action<CharacterEntity>? OnFriendAppear, OnFriendDisappear, OnEnemyAppear, OnEnemyDisappear;

    public MiniMapInfo myMiniMapInfo = new();

    /// <summary>Objects that are only needed for editing the scene.</summary>
    public SceneObject? myHelpObj, myGridTerrainObj;

    // How the UI shows characters.
    public bool ShowMonsterName, ShowLevel, ShowTargetPanel = true, UseSeparateEnemyColor;

    /// <summary>Characters of this level or above are shown on the minimap at any distance, unless they are hidden.</summary>
    public int myBossLevel = 1;

    /// <summary>Template of the marker for a character's position on the server. If null, no markers are shown.</summary>
    public SceneObject? myDebugCharacterPrefab;

    public Bgm? myBgm;

    /// <summary>Played when the wait for other players is over.</summary>
    public UISound? myWaitEndSound;

    public bool myInited { get; private set; }

    /// <summary>
    /// The button label of the action that the local player's toy can perform where it stands. It may be set before the button exists.
    /// </summary>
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

    /// <summary>Shows the match that the client has entered. Must be called only once.</summary>
    public void InitGame()
    {
        if (myInited || MeManager.MainGame is not { } game)
        {
            LogUtils.Error("InitGame duplicate");
            return;
        }
        // Messages that have waited for the scene may refer to the local player's character, so it is set first.
        game.DelayMessageList.Insert(0, SetLocalCharacter);
        game.Apply();
        InitImpl();
        if (MeManager.MainCharacterEntity == null) OperClientReady.DoOperation();
        myInited = true;
        // If one part of the UI fails, the others must still be initialised.
        SafeInvoke.Raise(OnInit, static listener => listener(), $"{GetType().Name} {nameof(InitGame)} {nameof(OnInit)}");
        foreach (var entity in game.EntityDict.Values.ToArray()) HandleEntityAdded(entity);
        this.Listen(game, nameof(game.OnAddEntity), HandleEntityAdded);
        this.Listen(game, nameof(game.OnRemoveEntity), HandleEntityRemoved);
    }

    protected virtual void InitImpl() { }

    static void SetLocalCharacter()
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        MeManager.Instance.MyCharacter = GameObjectManager.Instance?.Find<MyCharacter>(me.Id);
    }

    void HandleEntityAdded(GameEntity entity)
    {
        if (entity is not CharacterEntity { IsParticipant: true } character) return;
        myCharacters.Add(character);
        OnCharacterAppear?.Invoke(character);
        var isFriend = character.Faction == MeManager.Faction;
        (isFriend ? myFriendCharacters : myEnemyCharacters).Add(character);
        (isFriend ? OnFriendAppear : OnEnemyAppear)?.Invoke(character);
    }

    void HandleEntityRemoved(int id)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is not { } character) return;
        if (myCharacters.Remove(character)) OnCharacterDisappear?.Invoke(character);
        // Check both lists, because the character may have changed sides since it appeared.
        if (myFriendCharacters.Remove(character)) OnFriendDisappear?.Invoke(character);
        if (myEnemyCharacters.Remove(character)) OnEnemyDisappear?.Invoke(character);
    }

    // ---- minimap

    public virtual bool MiniMapCanShow(CharacterEntity character)
    {
        if (MeManager.MainCharacterEntity == null) return true;
        if (character.MyCharacter is not { Visible: true } target) return false;
        if (character.Faction == MeManager.Faction || AllFriendDie() || IsBoss(character)) return true;
        // Friends who are close enough reveal the character.
        foreach (var friend in myFriendCharacters)
        {
            if (friend.MyCharacter is not { } other) continue;
            if (Vector3.Distance(other.Obj.Position, target.Obj.Position) <= myMiniMapInfo.myViewRange) return true;
        }
        return false;
    }

    public virtual bool IsBoss(CharacterEntity character) => character.Level >= myBossLevel;

    public static bool AllFriendDie() =>
        Instance?.myFriendCharacters.TrueForAll(static friend => friend.MyCharacter?.myActionAgent.IsCurrentDie == true) ?? true;

    // ---- called by messages

    /// <summary>Shows markers at the characters' positions on the server, which are given by entity id.</summary>
    public void UpdateDebugCharacterPos(Dictionary<int, Vector3> positions)
    {
        if (myDebugCharacterPrefab == null) return;
        foreach (var (id, position) in positions)
        {
            if (!myDebugCharacters.ContainsKey(id)) myDebugCharacters[id] = myDebugCharacterPrefab.Copy();
            myDebugCharacters[id].Position = position;
        }
        foreach (var id in myDebugCharacters.Keys.Except(positions.Keys).ToArray())
        {
            myDebugCharacters[id].Destroy();
            myDebugCharacters.Remove(id);
        }
    }

    public void DoOnWaitEnd() => myWaitEndSound?.Play();

    public void ClearListener() => OnInit = null;
}
