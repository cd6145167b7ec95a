using Common;
using KeelNetClient;

namespace NetTests;

/// <summary>A link player in a match: keeps its record as a client does, but shows nothing.</summary>
sealed class MatchClient
{
    readonly LinkPlayer player;
    readonly KeelNetwork link;
    int managerHandle, cookie;

    public MatchClient(LinkPlayer player)
    {
        this.player = player;
        var start = player.Pushed.Select(push => push.Data).OfType<LobbyStartGameMsg>().Last();
        (managerHandle, cookie) = (start.ManagerHandle, start.Cookie);
        link = player.NewLink(start.Port, Take);
    }

    /// <summary>Presses start and follows into the match.</summary>
    public static MatchClient Start(LinkPlayer player, int mode = 10)
    {
        player.Pushed.Clear();
        Assert.Equal(0, player.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = mode }));
        player.Until(() => player.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var client = new MatchClient(player);
        Assert.Equal(0, client.Connect());
        player.Until(() => client.Me != null);
        return client;
    }

    public LinkPlayer Player => player;
    public Game Game { get; private set; } = null!;
    public int Handle { get; private set; }
    public CharacterEntity? Me { get; private set; }
    public bool IsConnected => link.Connected;

    /// <summary>All that the match has pushed.</summary>
    public List<(int Type, MessageData? Data)> Pushed { get; } = [];

    /// <summary>Shows the cookie on a new link.</summary>
    public int Connect(int? otherCookie = null)
    {
        link.Close();
        link.Connect(null);
        player.Until(() => link.Connected);
        return Ask(managerHandle, ReqType.GAMA_CONNECT, new IntArrayRequest { ValArray = [player.Id, otherCookie ?? cookie] }).Code;
    }

    public void Leave() => link.Close();

    public (int Code, ResponseData? Reply) Ask(int request, RequestData data) => Ask(Handle, request, data);

    public (int Code, ResponseData? Reply) Ask(int handle, int request, RequestData data)
    {
        (int Code, ResponseData? Reply)? answer = null;
        Send(handle, request, data, (reply, code) => answer = (code, reply));
        player.Until(() => answer != null);
        return answer!.Value;
    }

    public void Send(int request, RequestData data, Action<ResponseData?, int>? answered = null) => Send(Handle, request, data, answered);

    void Send(int handle, int request, RequestData data, Action<ResponseData?, int>? answered)
    {
        if (data is GameRequestData game) game.Time = TimeManager.Instance.GetTime();
        link.RPC(handle, request, data, (reply, code) => answered?.Invoke(reply as ResponseData, code));
    }

    void Take(int type, MessageData? message)
    {
        Pushed.Add((type, message));
        if (message is GameMessageData game) Assert.NotEqual(0, game.NowTime);
        switch (type, message)
        {
            case (_, GameStartMsg start): (Game, Handle) = (start.TargetGame!, start.Handle); break;
            case (MsgType.GAME_ENTITY_ADD, EntityListAppearMsg list): foreach (var entity in list.EntityList) Game.AddEntity(entity!); break;
            case (MsgType.GAME_START_COMPLETE, GameIntMsg own): Me = (CharacterEntity)Game.GetEntity(own.Val)!; break;
            case (_, EntityAppearMsg appear): Game.AddEntity(appear.Entity!); break;
            case (_, EntityDisappearMsg gone): Game.RemoveEntity(gone.EntityId); break;
            case (MsgType.GAME_WAIT_END, _): Game.Started = true; break;
            case (_, ActionMsg action): Start(action.EntityId, action.Action!); break;
            case (_, ActionEndMsg end): Running(end.EntityId).RemoveAll(action => action!.Cookie == end.EndInfo!.Cookie); break;
        }
    }

    List<ActionEntity?> Running(int entityId) => ((ActingEntity)Game.GetEntity(entityId)!).ActionHandler!.Actions;

    /// <summary>Ends what the table of exclusions says, as clients do.</summary>
    void Start(int entityId, ActionEntity action)
    {
        var running = Running(entityId);
        Assert.DoesNotContain(running, other => Verdict(other!, action) == ActionBehaviour.Discard);
        running.RemoveAll(other => Verdict(other!, action) != ActionBehaviour.Paral);
        running.Add(action);
    }

    static ActionBehaviour Verdict(ActionEntity running, ActionEntity next) => StateMutexManager.Instance.GetBehaviour(running.ActionType, next.ActionType);
}
