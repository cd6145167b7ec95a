using Common;

namespace Server;

/// <summary>The addresses of the services that one process plays. Players have their own, above these.</summary>
static class ServiceHandles
{
    public const int Log = Const.LOCAL_LOG_HANDLE, Accounts = Const.AAA_HANDLE, PlayerManager = 300, GameManager = 301;
}
