using Common;

namespace Server;

/// <summary>The addresses of the services, which all run in one process. Players have higher addresses.</summary>
static class ServiceHandles
{
    public const int Log = Const.LOCAL_LOG_HANDLE, Accounts = Const.AAA_HANDLE, PlayerManager = 300, GameManager = 301;
}
