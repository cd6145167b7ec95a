using Engine;

namespace Client;

/// <summary>
/// Decides which scene is shown. The way to all but the result of a match leads through the splash scene. There is none for logging in:
/// who isn't connected finds the login window in the lobby.
/// </summary>
public sealed class MySceneManager : Component
{
    public string myLobbyScene = "Lobby", mySplashScene = "Splash", myGameCompleteScene = "GameComplete";
    public string myLoginScene = "", myPrepareScene = "";

    /// <summary>Where the splash scene leads to.</summary>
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
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnGameKickout), EnterLobbyScene);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnGameDestroy), EnterLobbyScene);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerKickout), EnterLobbyScene);
    }

    /// <summary>A second call before the splash scene shows changes where it leads to.</summary>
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

    void MyEventManager_OnEnterGame() => LoadSceneWithSplash(MeManager.MainGame!.Info.SceneName);

    void MyEventManager_OnSplashShow()
    {
        if (myTargetScene == null) return;
        Scenes.Load(myTargetScene);
        myTargetScene = null;
    }
}
