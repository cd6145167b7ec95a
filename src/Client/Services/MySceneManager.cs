using Engine;

namespace Client;

/// <summary>
/// Decides which scene is shown. All scenes except the result of a match are loaded through the splash scene. There is no scene for logging
/// in: a player who isn't connected sees the login window in the lobby.
/// </summary>
public sealed class MySceneManager : Component
{
    public string myLobbyScene = "Lobby", mySplashScene = "Splash", myGameCompleteScene = "GameComplete";
    public string myLoginScene = "", myPrepareScene = "";

    /// <summary>The scene that follows the splash scene.</summary>
    string? myTargetScene;

    public static MySceneManager Instance { get; private set; } = null!;

    public string CurrentScene => Scenes.Current;

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnAnyLoginFailed), EnterLobbyScene);
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnAnyConnectGameFailed), ReturnToLobby);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerConnect), MyEventManager_OnPlayerConnect);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnEnterGame), MyEventManager_OnEnterGame);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSplashShow), MyEventManager_OnSplashShow);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnGameKickout), MyEventManager_OnGameKickout);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnGameDestroy), EnterLobbyScene);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerKickout), EnterLobbyScene);
    }

    /// <summary>Another call before the splash scene is shown replaces the target scene.</summary>
    public void LoadSceneWithSplash(string scene)
    {
        myTargetScene = scene;
        Scenes.Load(mySplashScene);
    }

    public void EnterLobbyScene() => LoadSceneWithSplash(myLobbyScene);
    public void EnterLoginScene() => EnterLobbyScene();
    public void EnterGameCompleteScene() => Scenes.Load(myGameCompleteScene);

    void ReturnToLobby()
    {
        if (CurrentScene != myLobbyScene) EnterLobbyScene();
    }

    void MyEventManager_OnPlayerConnect(bool enterLobby)
    {
        if (enterLobby && MeManager.MainGame == null) ReturnToLobby();
    }

    /// <summary>Stays in the current match if the player was kicked from an earlier one.</summary>
    void MyEventManager_OnGameKickout()
    {
        if (MeManager.MainGame == null) EnterLobbyScene();
    }

    void MyEventManager_OnEnterGame() => LoadSceneWithSplash(MeManager.MainGame!.Info.SceneName);

    void MyEventManager_OnSplashShow()
    {
        if (myTargetScene == null) return;
        Scenes.Load(myTargetScene);
        myTargetScene = null;
    }
}
