using System.Net;
using Common;

namespace Server;

/// <summary>The account service, which registers accounts and checks passwords.</summary>
sealed class AccountRequests
{
    const int MaxNameLength = 64, MaxPasswordLength = 128;

    readonly DataStore store;
    readonly Sessions sessions;
    readonly PasswordHasher passwords;
    readonly ServerOptions options;
    readonly Action<Call, Func<Reply>> answer;

    /// <summary>
    /// Connections whose password is being processed. That takes a while on purpose, so each connection can have only one such request at a
    /// time. Otherwise a single client could keep all others waiting.
    /// </summary>
    readonly HashSet<Link> busyLinks = [];

    /// <summary>The account ids of people by user name. User names never change.</summary>
    readonly Dictionary<string, int> idsByUserName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Limits the new accounts from each address. They are never deleted, so a client that keeps registering would fill the memory and the
    /// disk. Many players can share the address of a router.
    /// </summary>
    readonly RateLimit<IPAddress> registrationLimit = new(100, seconds: 60 * 60);

    /// <param name="answer">Completes a request once its password has been processed, and sends the reply.</param>
    public AccountRequests(
        DataStore store, Sessions sessions, PasswordHasher passwords, ServerOptions options, Action<Call, Func<Reply>> answer)
    {
        (this.store, this.sessions, this.passwords, this.options, this.answer) = (store, sessions, passwords, options, answer);
        foreach (var account in store.Accounts.All)
            if (!account.Player.IsRobot) idsByUserName.TryAdd(account.Player.UserName, account.Player.Id);
        Requests.Add<AAALoginRequest>(ReqType.AAA_LOGIN, Login);
        Requests.Add<AAARegisterRequest>(ReqType.AAA_REGISTER, Register);
        // The game's own server is often started without any names, just to play alone.
        if (options.IsDedicated) VerifyFormerGameMasters();
        // The warning is about other machines, which can't reach an in-memory network.
        if (options.Network == null) WarnOfUnverifiedGameMasters();
    }

    public RequestTable<Call> Requests { get; } = new();

    /// <summary>
    /// Accepts accounts whose names are no longer in the list of game masters. An administrator who adds such a name again means the
    /// existing account.
    /// </summary>
    void VerifyFormerGameMasters()
    {
        foreach (var account in store.Accounts.All)
            if (account.IsUnverifiedGameMaster && !IsMaster(account.Player.UserName))
                store.Accounts.Edit(account.Player.Id).IsUnverifiedGameMaster = false;
        store.Commit();
    }

    void WarnOfUnverifiedGameMasters()
    {
        var missing = options.GameMasters.Where(name => Find(name) == null).ToList();
        if (missing.Count > 0)
            Host.Current.Log.Warning($"These players aren't game masters yet, because they have never joined: {string.Join(", ", missing)}. "
                + "If they join from another machine, the log will say what to do.");
        foreach (var name in options.GameMasters)
            if (Find(name) is { IsUnverifiedGameMaster: true } account) WarnOfStranger(account.Player, "another machine");
    }

    /// <summary>Logs how to find out whether a player is the future game master, and how to appoint them.</summary>
    static void WarnOfStranger(Player player, string origin) =>
        Host.Current.Log.Warning($"{player.UserName}, the name of a game master, was registered from {origin}, perhaps by a stranger. If the "
            + $"settings in your friend's game show the number {player.Id}, start the server once without this name, and then with it. "
            + "Otherwise, your friend has to use another name.");

    Reply Login(Call call, AAALoginRequest request)
    {
        if (request.UserName == "") return ErrCode.AAA_NAME_REQUIRED;
        if (request.Password == "") return ErrCode.AAA_PASSWORD_NULL;
        // Clients that connect directly to an address can't compare versions in the server list, so the version is checked here.
        if (request.Version != "" && !VersionManager.Instance.IsMatch(request.Version)) return ErrCode.AAA_VERSION_CONFLICT;
        if (Find(request.UserName) is not { } account) return ErrCode.AAA_PLAYER_NOT_EXIST;
        if (account.Player.IsBan) return ErrCode.AAA_PLAYER_BAN;
        if (request.Password.Length > MaxPasswordLength) return ErrCode.AAA_PASSWORD_ERROR;
        if (!busyLinks.Add(call.Link)) return ErrCode.AAA_PLAYER_BUSY;
        passwords.Check(call.Link.From.Address, request.Password, account.Password, isCorrect =>
            Finish(call, () => isCorrect ? AcceptLogin(call, account.Player.Id) : RejectLogin(call)));
        return Reply.Later;
    }

    Reply AcceptLogin(Call call, int playerId)
    {
        var account = store.Accounts.Edit(playerId);
        var player = account.Player;
        player.IsGM = IsMaster(player.UserName) && !account.IsUnverifiedGameMaster;
        NewPlayer.EnsureValidToy(player);
        NewPlayer.EnsureSpray(player);
        // Older versions allowed invisible names. Remove them, so that the client asks for another name.
        if (!TextSanitizer.IsSanitized(player.Name)) player.Name = "";
        return sessions.CreatePending(playerId).CreateLoginResponse(call.Link.ServerIp, call.Link.To.Port);
    }

    static Reply RejectLogin(Call call)
    {
        call.Link.CountFailedAttempt();
        return ErrCode.AAA_PASSWORD_ERROR;
    }

    Reply Register(Call call, AAARegisterRequest request)
    {
        if (request.UserName == "") return ErrCode.AAA_NAME_REQUIRED;
        if (request.Password == "") return ErrCode.AAA_PASSWORD_NULL;
        if (request.Password.Length > MaxPasswordLength) return ErrCode.AAA_PASSWORD_ERROR;
        if (request.UserName.Length > MaxNameLength || !request.UserName.All(IsPlain)) return ErrCode.AAA_USER_NAME_ONLY_ALPHANUMERIC;
        if (Find(request.UserName) != null) return ErrCode.AAA_PLAYER_EXIST;
        if (!call.Link.IsLocal && !registrationLimit.TryAcquire(call.Link.From.Address)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (!busyLinks.Add(call.Link)) return ErrCode.AAA_PLAYER_BUSY;
        passwords.Hash(call.Link.From.Address, request.Password, hash => Finish(call, () => Create(call, request, hash)));
        return Reply.Later;

        static bool IsPlain(char character) => char.IsAsciiLetterOrDigit(character) || character is '-' or '_' or '.' or '@';
    }

    Reply Create(Call call, AAARegisterRequest request, string hash)
    {
        // Somebody else may have registered the name while the password was being hashed.
        if (Find(request.UserName) != null) return ErrCode.AAA_PLAYER_EXIST;
        var id = store.Accounts.NextId;
        idsByUserName[request.UserName] = id;
        var isUnverified = IsMaster(request.UserName) && !call.Link.IsLocal;
        var player = NewPlayer.Create(id, request.UserName);
        store.Accounts.Add(id, new Account { Player = player, Password = hash, IsUnverifiedGameMaster = isUnverified });
        if (isUnverified) WarnOfStranger(player, $"{call.Link.From.Address}");
        return new AAARegisterResponse { UserName = request.UserName, Password = request.Password };
    }

    void Finish(Call call, Func<Reply> work)
    {
        busyLinks.Remove(call.Link);
        answer(call, work);
    }

    bool IsMaster(string userName) => options.GameMasters.Contains(userName, StringComparer.OrdinalIgnoreCase);

    Account? Find(string userName)
    {
        if (!idsByUserName.TryGetValue(userName, out var id) || store.Accounts.Find(id) is not { } account) return null;
        // The id belongs to another player if this account could not be saved, so compare the name as well.
        return account.Player.UserName.Equals(userName, StringComparison.OrdinalIgnoreCase) ? account : null;
    }
}
