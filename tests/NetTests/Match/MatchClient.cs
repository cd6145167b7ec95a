using System.Numerics;
using Common;
using KeelNetClient;
using Server;

namespace NetTests;

/// <summary>A link player in a match: keeps its record as a client does, but shows nothing.</summary>
sealed class MatchClient
{
    readonly LinkPlayer player;
    readonly KeelNetwork link;
    readonly int managerHandle, cookie;
    WalkGround? ground;

    public MatchClient(LinkPlayer player)
    {
        this.player = player;
        var start = player.Pushed.Select(push => push.Data).OfType<LobbyStartGameMsg>().Last();
        (managerHandle, cookie) = (start.ManagerHandle, start.Cookie);
        link = player.NewLink(start.Port, Take);
        player.Updated += Frame;
    }

    /// <summary>Presses start and follows into the match.</summary>
    public static MatchClient Start(LinkPlayer player, int mode = 10)
    {
        player.Pushed.Clear();
        Assert.Equal(0, player.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = mode }));
        player.Until(() => player.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var client = new MatchClient(player);
        client.Enter();
        return client;
    }

    /// <summary>Connects, for the first time or again, and waits until it knows the match.</summary>
    public void Enter()
    {
        Me = null;
        Assert.Equal(0, Connect());
        player.Until(() => Me != null);
    }

    public LinkPlayer Player => player;
    public Game Game { get; private set; } = null!;
    public int Handle { get; private set; }
    public CharacterEntity? Me { get; private set; }
    public bool IsConnected => link.Connected;

    /// <summary>The characters where this client shows them.</summary>
    public Dictionary<int, Puppet> Puppets { get; } = [];
    public Puppet Own => Puppets[Me!.Id];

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

    /// <summary>Leaves for good.</summary>
    public void End()
    {
        link.Close();
        player.Forget(link);
        player.Updated -= Frame;
    }

    public (int Code, ResponseData? Reply) Ask(int request, RequestData data) => Ask(Handle, request, data);

    public (int Code, ResponseData? Reply) Ask(int handle, int request, RequestData data)
    {
        (int Code, ResponseData? Reply)? answer = null;
        Send(handle, request, data, (reply, code) => answer = (code, reply));
        player.Until(() => answer != null);
        return answer!.Value;
    }

    public void Send(int request, RequestData data, Action<ResponseData?, int>? answered = null) => Send(Handle, request, data, answered);

    public void Walk(Vector3 dir) => Send(ReqType.GAME_MOVE, Own.Walk(dir), (reply, code) =>
    {
        if (code == 0) Start(Me!.Id, ((ActionResponse)reply!).Action!);
        else Own.End();
    });

    public void Stop() => Send(ReqType.GAME_STOP, Own.Stop());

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
            case (_, GameStartMsg start):
                (Game, Handle, ground) = (start.TargetGame!, start.Handle, new WalkGround(start.TargetGame!.Info.Map!));
                Puppets.Clear();
                Me = null;
                break;
            case (MsgType.GAME_ENTITY_ADD, EntityListAppearMsg list): foreach (var entity in list.EntityList) Add(entity!); break;
            case (MsgType.GAME_START_COMPLETE, GameIntMsg own):
                Me = (CharacterEntity)Game.GetEntity(own.Val)!;
                foreach (var character in Game.EntityDict.Values.OfType<CharacterEntity>()) Show(character);
                break;
            case (_, EntityAppearMsg { Entity: var entity }):
                Add(entity!);
                if (entity is CharacterEntity newcomer) Show(newcomer);
                break;
            case (_, EntitySpawnMsg spawn): Add(spawn.Entity!); break;
            case (_, EntityDisappearMsg gone):
                ground!.Remove(Game.GetEntity(gone.EntityId)!);
                Game.RemoveEntity(gone.EntityId);
                Puppets.Remove(gone.EntityId);
                break;
            case (_, FixPosMsg fix): Puppets[fix.EntityId].Put(fix.Pos); break;
            case (MsgType.GAME_WAIT_END, _): Game.Started = true; break;
            case (_, ActionMsg action): Start(action.EntityId, action.Action!); break;
            case (_, ActionEndMsg end):
                Running(end.EntityId).RemoveAll(action => action!.Cookie == end.EndInfo!.Cookie);
                if (end.EndInfo is MoveActionEndInfo { UserStop: false } && Puppets.TryGetValue(end.EntityId, out var puppet)) puppet.End();
                break;
        }
    }

    void Add(GameEntity entity)
    {
        Game.AddEntity(entity);
        ground!.Add(entity);
    }

    void Show(CharacterEntity character)
    {
        Formula.CALC_PROP(character);
        var puppet = Puppets[character.Id] = new Puppet(character, ground!, character == Me);
        foreach (var action in character.ActionHandler!.Actions) puppet.Follow(action!);
    }

    void Frame()
    {
        foreach (var (id, puppet) in Puppets)
        {
            if (!puppet.IsMoving) continue;
            Vector3[] bodies = [.. from other in Puppets where other.Key != id select new Vector3(other.Value.Pos.X, other.Value.Pos.Z, 0.3f)];
            puppet.Frame(1f / PracticeServer.StepsASecond, bodies);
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
        if (Puppets.TryGetValue(entityId, out var puppet)) puppet.Follow(action);
    }

    static ActionBehaviour Verdict(ActionEntity running, ActionEntity next) => StateMutexManager.Instance.GetBehaviour(running.ActionType, next.ActionType);
}
