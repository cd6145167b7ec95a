/*
 * Answers a request for notices with a list built anew from the store each time.
 */
using Common;

namespace Server;

/// <summary>Announcements to all players.</summary>
sealed class NoticeRequests
{
    public NoticeRequests(RequestTable<Session> requests, Store store) =>
        requests.Add(ReqType.PLAYER_NOTIFICATION_GET, _ => new NoticeGetResponse { NoticeList = [.. store.Notices.All] });
}
