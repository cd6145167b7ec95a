/*
 * Registers handlers for changing a player's name, gender and icon and for sending feedback, and
 * answers a few requests that need no work. The constructor enters each handler in the request
 * table, which is how requests reach these private methods. A handler checks its input first and
 * returns an error code before anything has changed. Changes to the profile go through EditPlayer,
 * which marks the record as changed, while feedback becomes a record of its own in the data store
 * and a line in the log.
 */
using Common;

namespace Server;

/// <summary>Requests about the player's own profile, and minor requests that concern nobody else.</summary>
sealed class ProfileRequests
{
    const int MaxFeedbackLength = 1000, MaxFeedbackPerDay = 20;

    /// <summary>The boxes that can be ticked in the feedback window, in the order of their bits.</summary>
    static readonly string[] reasons = ["something is broken", "an idea", "too hard", "somebody was mean"];

    readonly DataStore store;
    readonly WordFilter wordFilter;
    /// <summary>
    /// Skeletons of the robot names in all languages, computed once per instance because each name
    /// change compares against the whole list.
    /// </summary>
    readonly List<string> robotNames = [.. RobotAccounts.NamesInAllLanguages.SelectMany(names => names).Select(TextSanitizer.GetSkeleton)];

    public ProfileRequests(RequestTable<Session> requests, DataStore store, WordFilter wordFilter)
    {
        (this.store, this.wordFilter) = (store, wordFilter);
        requests.Add<PlayerChangeNameRequest>(ReqType.PLAYER_CHANGE_NAME, ChangeName);
        requests.Add<PlayerChangeGenderRequest>(ReqType.PLAYER_CHANGE_GENDER, ChangeGender);
        requests.Add<PlayerChangeIconRequest>(ReqType.PLAYER_CHANGE_ICON, ChangeIcon);
        requests.Add<DCFeedbackReq>(ReqType.PLAYER_FEEDBACK, SaveFeedback);
        requests.Add(ReqType.PLAYER_PING, _ => new PlayerPingResponse());
        // Mail and DC operations are acknowledged without any effect.
        requests.Add(ReqType.PLAYER_MAIL, _ => Reply.Done);
        requests.Add(ReqType.PLAYER_DC_OPERATE, _ => Reply.Done);
    }

    Reply ChangeName(Session me, PlayerChangeNameRequest request)
    {
        // The trimmed name is the one that is checked, compared and stored, so outer spaces can't
        // make a name look different.
        var name = request.Name.Trim();
        if (TextUtils.CheckName(name) is > 0 and var errorCode) return errorCode;
        if (!wordFilter.IsValid(name)) return ErrCode.PLAYER_NAME_ILLEGAL;
        var skeleton = TextSanitizer.GetSkeleton(name);
        // The player's own account is left out, or their current name would block a small change
        // to it, such as another capital letter.
        var others = store.Accounts.All.Where(other => other.Player.Id != me.Id).Select(other => other.NameSkeleton);
        if (robotNames.Concat(others).Any(other => TextSanitizer.AreConfusable(skeleton, other)))
            return ErrCode.PLAYER_INSERT_DUMPLICATE;
        me.EditPlayer().Name = name;
        return Reply.Done;
    }

    static Reply ChangeGender(Session me, PlayerChangeGenderRequest request)
    {
        // An enum from a message can hold any number, so undefined values are rejected before they
        // reach the record.
        if (!Enum.IsDefined(request.Gender)) return ErrCode.ERR_INVALID_DATA;
        me.EditPlayer().Gender = request.Gender;
        return Reply.Done;
    }

    /// <summary>Sets the player's icon, which must be a built-in icon that they own or one of their photos.</summary>
    static Reply ChangeIcon(Session me, PlayerChangeIconRequest request)
    {
        var player = me.Player;
        // A photo counts only if its type is Photo and its file name matches exactly; empty
        // entries in the dictionary are skipped.
        var owned = player.ActivePlayerIconIds.Any(id => request.IconName == Player.IconName(id)) ||
            player.ImageURLDict.Values.Any(image => image?.ImageType == ImageType.Photo && image.FileName == request.IconName);
        if (!owned) return ErrCode.PLAYER_COLLECTION_NOT_OWN;
        me.EditPlayer().Icon = request.IconName;
        return Reply.Done;
    }

    Reply SaveFeedback(Session me, DCFeedbackReq request)
    {
        if (request.Feedback.Length > MaxFeedbackLength) return ErrCode.PLAYER_MESSAGE_TOO_LONG;
        var now = Host.Current.Time.GetUtcNow();
        // This is a sliding window of 24 hours, not a calendar day: with 20 entries in it, the
        // next one is refused until the oldest is a day old.
        if (store.Feedback.All.Count(earlier => earlier.PlayerId == me.Id && now - earlier.Time < TimeSpan.FromDays(1))
            >= MaxFeedbackPerDay)
            return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        store.Feedback.Add(store.Feedback.NextId, new Feedback(me.Id, request.Option, request.Feedback, now));
        // Bit 0 stands for the first reason. Option 5 is binary 101, so it selects "something is
        // broken" and "too hard"; bits beyond the array are ignored.
        var ticked = reasons.Where((_, bit) => (request.Option >> bit & 1) != 0);
        // Remove line breaks and control characters, so that players can't fake log entries or control a console that shows the log.
        var words = new string([.. request.Feedback.Select(character => char.IsControl(character) ? ' ' : character)]);
        Host.Current.Log.Notice($"Feedback from {me.Player.Name} ({me.Id}): {string.Join(", ", [.. ticked, words])}");
        return Reply.Done;
    }
}
