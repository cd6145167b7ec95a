using Common;

namespace Server;

/// <summary>The addresses of the services, which all run in one process. The addresses of players are above these.</summary>
static class ServiceHandles
{
    public const int Log = Const.LOCAL_LOG_HANDLE, Accounts = Const.AAA_HANDLE, PlayerManager = 300, GameManager = 301;
}
