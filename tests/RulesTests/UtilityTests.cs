/*
 * Checks the small helpers for schedules, calendar time, encryption, text, geometry, weighted
 * draws, caching, recorded animations, chat channels and data tables. The tests are independent of
 * each other. The constructor gives each one a new host with a clock that stands at 06:30 UTC, a
 * log whose messages are collected, and fixed secrets, so that dates and signatures can be
 * compared with constants.
 */
using System.Numerics;
using Base;
using Common;
using Tessel.Core;

namespace RulesTests;

public class UtilityTests
{
    /// <summary>
    /// Half past six lies just after the daily 6:00 of the schedule tests, which makes both the
    /// missed and the coming occurrence easy to check.
    /// </summary>
    readonly ManualClock clock = new(new DateTimeOffset(2030, 1, 2, 6, 30, 0, TimeSpan.Zero));
    readonly Log log = new(null);
    readonly List<string> logged = [];

    public UtilityTests()
    {
        log.MessageLogged += (_, message) => logged.Add(message);
        Host.Current = new Host { Time = clock, Log = log, Secrets = new SharedSecrets("a key of some length", "word") };
    }

    /// <summary>
    /// The five numbers are year, month, day, hour and minute, and the rule decides which of them
    /// matter. From 06:30 it is 690 minutes to 18:00, and 1410 to the next day's 06:00. A schedule
    /// that is due now gives 0. A fixed time doesn't repeat, so 06:00 today gives -30.
    /// </summary>
    [Theory]
    [InlineData("0 0 0 18 0", ScheduleRule.InDay, 690)]
    [InlineData("0 0 0 6 30", ScheduleRule.InDay, 0)]
    [InlineData("0 0 0 6 0", ScheduleRule.InDay, 1410)]
    [InlineData("0 0 0 0 15", ScheduleRule.InHour, 45)]
    [InlineData("2030 1 2 6 0", ScheduleRule.FixedTime, -30)]
    public void A_schedule_returns_the_minutes_until_the_next_chest(string text, ScheduleRule rule, int minutes) =>
        Assert.Equal(minutes, ScheduleManager.Instance.CalcNextScheduleMinutes(new ScheduleDate(rule, text)));

    /// <summary>
    /// The chest comes daily at 6:00. From 05:00 on 31 December to now there were three. A last
    /// time of exactly 06:00 still counts that chest, while 06:10 doesn't.
    /// </summary>
    [Theory]
    [InlineData("2030-01-01 07:00", 1)]
    [InlineData("2029-12-31 05:00", 3)]
    [InlineData("2030-01-02 06:10", 0)]
    [InlineData("2030-01-02 06:00", 1)]
    public void Missed_chests_are_counted(string last, int chests)
    {
        var daily = new ScheduleDate(ScheduleRule.InDay, "0 0 0 6 0");
        Assert.Equal(chests, ScheduleManager.Instance.CalcScheduleTimesElapsed(daily, DateTime.Parse(last)));
    }

    [Fact]
    public void A_schedule_needs_five_numbers() =>
        Assert.Throws<FormatException>(() => new ScheduleDate(ScheduleRule.InDay, "6 0"));

    [Fact]
    public void Calendar_time_can_only_be_shifted_forward()
    {
        List<(long, long)> changes = [];
        TimeUtil.OnShiftTimeChanged += (before, after) => changes.Add((before, after));
        var now = TimeUtil.GetTime();
        TimeUtil.SetShiftTimeValue(TimeUtil.ONE_DAY);
        // The shift is already a day, so a smaller one is refused and raises no event: the list
        // keeps its single entry.
        Assert.Throws<ArgumentOutOfRangeException>(() => TimeUtil.SetShiftTimeValue(5));
        Assert.Equal([(now, now + TimeUtil.ONE_DAY)], changes);
        Assert.Equal("20300103", TimeUtil.GetTimeDesc("yyyyMMdd"));
        // The current date has moved to the 3rd, but GetTodayTime still returns a time on the 2nd,
        // without the shift.
        Assert.Equal("20300102", TimeUtil.GetTimeDesc(TimeUtil.GetTodayTime(6, 0, 0), "yyyyMMdd"));
        // Midnight in a zone eight hours ahead comes eight hours before midnight UTC, hence the
        // negative time.
        Assert.Equal(-8 * TimeUtil.ONE_HOUR, TimeUtil.GetTime("1970-01-01 00:00", 8 * TimeUtil.ONE_HOUR, "yyyy-MM-dd HH:mm"));
        Assert.True(TimeUtil.IsTheSameDay(0, TimeUtil.ONE_DAY - 1, 0));
        // One unit apart, but on either side of midnight. The first pair is almost a day apart and
        // still shares its date.
        Assert.False(TimeUtil.IsTheSameDay(TimeUtil.ONE_DAY - 1, TimeUtil.ONE_DAY, 0));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    [InlineData(33)]
    public void Encrypted_bytes_can_be_decrypted(int length)
    {
        // Forty bytes leave room on both sides of the longest range, which ends before index 36.
        byte[] start = [.. Enumerable.Range(0, 40).Select(i => (byte)(i * 7))];
        byte[] data = [.. start];
        EnctryptUtil.SimpleByteEncrypt(data, 3, length);
        // The first byte inside the range must change, while its neighbours on both sides must
        // not. A wrong offset or length would show up there, even if decryption undid it.
        Assert.NotEqual(start[3], data[3]);
        Assert.Equal(start[2], data[2]);
        Assert.Equal(start[3 + length], data[3 + length]);
        EnctryptUtil.SimpleByteDecrypt(data, 3, length);
        Assert.Equal(start, data);
    }

    [Fact]
    public void Signatures_of_requests_are_valid_for_a_day()
    {
        var sign = AuthenticateUtils.CalcRequestSign("pip", 12);
        // The name, the number, the current date and a shared word are joined with # signs and
        // hashed. Md5 returns capital hex digits and the signature uses small ones, so the case
        // has to be changed. The date makes the signature differ on the next day.
        Assert.Equal(EnctryptUtil.Md5("#pip#12#20300102#word#", "UTF-8").ToLowerInvariant(), sign);
        clock.Advance(TimeSpan.FromDays(1));
        Assert.NotEqual(sign, AuthenticateUtils.CalcRequestSign("pip", 12));
        Assert.Equal("D41D8CD98F00B204E9800998ECF8427E", EnctryptUtil.Md5("", "UTF-8"));
        // Unlike Md5, this returns Base64 text.
        Assert.Equal("3nybhbi3iqa8ino29wqQcBydtNk=", EnctryptUtil.HmacSha1("key", "The quick brown fox jumps over the lazy dog"));
    }

    /// <summary>
    /// The limit is 12 units, of which a Chinese character takes two. Six of them just fit, seven
    /// make 14.
    /// </summary>
    [Theory]
    [InlineData("", ErrCode.PLAYER_NAME_EMPTY)]
    [InlineData("TwelveLetter", 0)]
    [InlineData("ThirteenLette", ErrCode.PLAYER_NAME_TOO_LONG)]
    [InlineData("六个字的名字", 0)]
    [InlineData("七个字的名字啊", ErrCode.PLAYER_NAME_TOO_LONG)]
    public void Names_have_a_maximum_length(string name, int code) => Assert.Equal(code, TextUtils.CheckLength(name));

    /// <summary>
    /// 3725 seconds are 1 hour, 2 minutes and 5 seconds. Leading parts that are zero are dropped,
    /// but zero minutes after an hour stay, as in 01:00:05.
    /// </summary>
    [Theory]
    [InlineData(3725, true, "01:02:05")]
    [InlineData(3725, false, "1:2:5")]
    [InlineData(3605, true, "01:00:05")]
    [InlineData(125, true, "02:05")]
    [InlineData(0, false, "0")]
    public void Seconds_are_formatted_like_a_clock(int seconds, bool zeros, string text) =>
        Assert.Equal(text, TimeFormatUtil.Second2String(seconds, zeros));

    [Fact]
    public void Texts_are_joined_split_and_measured()
    {
        // A null becomes an empty entry, so the number of separators is kept. An empty list gives
        // null, not an empty text.
        Assert.Equal("a,,b", StringUtil.ImplodeString(["a", null, "b"], ","));
        Assert.Null(StringUtil.ImplodeString([], ","));
        Assert.Equal(["a", "", "b"], StringUtil.ExplodeString("a;;b")!);
        Assert.Equal(2, StringUtil.GetStringLength("ab"));
        Assert.Equal(4, StringUtil.GetStringLength("两字"));
        Assert.Equal("138****1234", StringUtil.PhoneEncrypt("13812341234"));
        // Numbers that begin with 120 are returned unmasked.
        Assert.Equal("12012341234", StringUtil.PhoneEncrypt("12012341234"));
        // Keywords are put in brackets whatever their case, but just as whole words: dropped stays
        // as it is.
        Assert.Equal("[drop] dropped; [Drop]", StringUtil.StripSQLInjection("drop dropped; Drop"));
        // A part that isn't a number becomes 0 and keeps its place, so positions still match the
        // text.
        Assert.Equal([1, 0, 3], TextUtils.Split2Int("1,x,3", ','));
        Assert.Equal("十", StringUtil.GetChineseNum(10));
        // The numerals end at ten. A larger number gives the character for zero.
        Assert.Equal("零", StringUtil.GetChineseNum(11));
    }

    /// <summary>
    /// The second argument is the share of the time spent on easing. With 1 the first half follows
    /// 2 * t * t, so 0.2 gives 0.08. The middle and the end are reached on time with any easing
    /// tested here.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0f, 0.5f)]
    [InlineData(1f, 0.4f, 1f)]
    [InlineData(0.2f, 1f, 0.08f)]
    [InlineData(0.5f, 0.6f, 0.5f)]
    public void Movement_can_start_and_end_smoothly(float time, float smooth, float progress) =>
        Assert.Equal(progress, MathUtils.SmoothPercent(time, smooth), 5);

    [Fact]
    public void Intersections_of_segments_and_outlines_are_found()
    {
        Assert.True(MathUtils.SegmentCross2D(At(0, 0), At(4, 0), At(1, -1), At(1, 1), out var point, crossP4: false));
        Assert.Equal(At(1, 0), point);
        // The second segment starts on the first one, which counts as a crossing. If it ends
        // there, crossP4 decides. Walking along an outline with crossP4 false thus counts a shared
        // corner once.
        Assert.True(MathUtils.SegmentCross2D(At(0, 0), At(4, 0), At(2, 0), At(2, 1), out _, crossP4: false));
        Assert.False(MathUtils.SegmentCross2D(At(0, 0), At(4, 0), At(2, 1), At(2, 0), out _, crossP4: false));
        Assert.True(MathUtils.SegmentCross2D(At(0, 0), At(4, 0), At(2, 1), At(2, 0), out _, crossP4: true));

        var large = Square(0, 0, 9);
        var small = Square(2, 3, 1);
        MathUtils.PolCrossCol(small, large, out var crossings, out _, out var inside, out var outside);
        // The small square lies wholly within the large one, so there are no crossings. The first
        // flag says that the first outline is inside the second, the other flag the reverse.
        Assert.Equal((0, true, false), (crossings.Count, inside, outside));
        MathUtils.PolCrossCol(large, small, out _, out _, out inside, out outside);
        Assert.Equal((false, true), (inside, outside));
        // These squares overlap from x = 5 to 9 and share parts of two edge lines. Each crossing
        // has an entry in the list of edges.
        MathUtils.PolCrossCol(large, Square(5, 0, 9), out crossings, out var edges, out _, out _);
        Assert.NotEmpty(crossings);
        Assert.Equal(crossings.Count, edges.Count);

        MathUtils.RoundCrossSegment(new(5, 0), 1, new(0, 0), new(1, 0), out var fractions);
        // The circle around x = 5 with radius 1 meets the line at x = 4 and x = 6. The results
        // carry the opposite sign, and they are listed although both points lie beyond the
        // segment, which ends at 1.
        Assert.Equal([-4, -6], fractions);

        static Vector3 At(float x, float z) => new(x, 0, z);
        static Vector3[] Square(float x, float z, float size) => [At(x, z), At(x, z + size), At(x + size, z + size), At(x + size, z)];
    }

    [Fact]
    public void Draws_follow_their_weights()
    {
        var choice = new WeightRandomSelector([7, 8, 9], [0, 5, 5]);
        var draws = Enumerable.Range(0, 2000).Select(_ => choice.SelectByWeight()).CountBy(id => id).ToDictionary();
        // A weight of 0 excludes an id completely. The other two share the 2000 draws equally, so
        // about 1000 are expected for each.
        Assert.False(draws.ContainsKey(7));
        Assert.InRange(draws[8], 800, 1200);
        // 9 has half of the total weight, and half of 7 is cut down from 3.5 to 3.
        Assert.Equal(3, choice.CalCountByWeight(9, 7));
        Assert.Equal(-1, new WeightRandomSelector([], []).SelectByWeight());
        // Checked before the next call, so that the message below can come from nothing else. An
        // empty range returns its start and logs an error instead of throwing.
        Assert.Empty(logged);
        Assert.Equal(3, RandomUtils.Range(3, 3));
        Assert.Equal(["RandomUtils Range error, start:3 end:3 val:3"], logged);
    }

    [Fact]
    public void A_full_cache_drops_what_was_not_used_for_the_longest_time()
    {
        var cache = new LRUList("test", 1, 1);
        cache.Set("a", new byte[500000], timeout: 0);
        cache.Set("b", new byte[500000], timeout: 0);
        cache.Set("c", new byte[500000], timeout: 10);
        // The third entry exceeds the capacity, yet the oldest can still be read at this point.
        // The next Set drops all three, including the one that was just read.
        Assert.NotNull(cache.Get("a"));
        cache.Set("d", [1], 0);
        Assert.All(["b", "c", "a"], key => Assert.Null(cache.Get(key)));
        cache.Set("e", [1, 2], 10);
        clock.Advance(11);
        Assert.Null(cache.Get("e"));
        // Reading the expired entry has given back its two bytes. The single byte of d is left,
        // because a timeout of 0 doesn't expire.
        Assert.Equal(1, cache.UsedBytes);
    }

    [Fact]
    public void Recorded_animations_are_interpolated_between_their_frames()
    {
        // Frame i has the x position i and the yaw i, so an expected value is also a frame number.
        // The 61 frames have 60 gaps and last one second.
        var frames = string.Concat(Enumerable.Range(0, 61).Select(i => $"{i},0,0,0,{i},0,1,1,1\r\n"));
        using var content = new TestContent(
            ("Animation/animation_list.txt", "walk.v1.txt\nbad.txt\n"),
            ("Animation/walk.v1.txt", $"{frames}\n\n"),
            ("Animation/bad.txt", "0,0,0,0,0,0,1,1,1\n1,2\n"));
        var manager = new AnimationManager();
        // The bad file comes second in the list. Init reports it with its line, but the track
        // loaded before it stays available, which the rest of the test relies on. The blank lines
        // at the end of that track do no harm.
        var message = Assert.Throws<ConfigException>(manager.Init).Message;
        Assert.Equal("Bundles/Config/Animation/bad.txt, line 2: A frame needs nine numbers: position, angles and scale.", message);

        var track = manager.GetAnimationData("walk.v1")!;
        Assert.Equal(1, track.GetTotalTime(), 5);
        // Looping takes -1 to the start and 1.25 to 0.25, which is frame 15. Stretching to a total
        // of 2 makes 0.5 a quarter of the track, again frame 15. A total of 0 gives the first
        // frame, not a division by zero.
        AssertAt(0, -1, TrackSampleType.Loop);
        AssertAt(30, 0.5f, TrackSampleType.Loop);
        AssertAt(15, 1.25f, TrackSampleType.Loop);
        AssertAt(15, 0.5f, TrackSampleType.Stretch, total: 2);
        AssertAt(0, 3, TrackSampleType.Stretch);
        track.Sample(0.5f, out _, out var rotation, out _);
        Assert.Equal(30, Space.ToEulerAngles(rotation).Y, 2);
        // Without a sample type, a time beyond the end stays at the last frame.
        track.Sample(5, out var end, out _, out _);
        Assert.Equal(60, end.X);

        void AssertAt(float x, float time, TrackSampleType type, float total = 0)
        {
            track.Sample(time, type, total, out var pos, out _, out _);
            Assert.Equal(x, pos.X, 0.01f);
        }
    }

    [Fact]
    public void Channel_numbers_contain_the_type_of_the_channel()
    {
        // The high bits hold the type and the low ones the id, so team 5 gives 0x20000000 + 5, and
        // the type can be read back from the number alone.
        Assert.Equal(0x20000005u, ChatChannelManager.GetTeamChannel(5));
        Assert.Equal(0x10000000u, ChatChannelManager.GMChannel);
        Assert.Equal(0u, ChatChannelManager.WorldChannel);
        Assert.Equal(ChatChannelType.Team, ChatChannelManager.GetChannelTypeByChannelId(0x20000005));
    }

    [Fact]
    public void Data_tables_keep_their_texts_up_to_date()
    {
        var table = new MyDataTable<int>(7);
        table.SetValue("a", "x", 1);
        table.SetValue("b", "y", 2);
        // The cell of row a and column y was never set and reads as the default 7. The texts below
        // contain that default too, so that each row has an entry for each column.
        Assert.Equal((1, 7, 2), (table.GetValue("a", "x"), table.GetValue("a", "y"), table.GetValue("b", "y")));
        Assert.Equal(["1,7", "7,2"], table.myContent.Select(row => string.Join(',', row.myList)));
        // Just the headers and texts are handed over, as after loading. Build has to restore the
        // typed values from them before anything is read.
        var copy = new MyDataTable<int> { myRowHeader = table.myRowHeader, myColHeader = table.myColHeader, myContent = table.myContent };
        copy.Build();
        Assert.Equal(2, copy.GetRow("b")["y"]);

        var enums = new MyEnumTable<GuideScene, GuideEvent, bool>();
        Assert.True(enums.SetValue(GuideScene.Game, GuideEvent.Rank, true));
        // SetValue tells whether the value has changed, so storing the same one again returns
        // false.
        Assert.False(enums.SetValue(GuideScene.Game, GuideEvent.Rank, true));
        // Build goes by the names in the headers: the renamed row is now found under Lobby, and
        // the added column doesn't disturb the value of Rank.
        enums.myRowHeader[0] = "Lobby";
        enums.myColHeader.Add("Nothing");
        enums.myContent[0].Add("true");
        enums.Build();
        Assert.True(enums.GetValue(GuideScene.Lobby, GuideEvent.Rank));
    }
}
