using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How many fight at once: one, and three can be called; three, and three can be called; or six, five of them in two rows and one
/// who comes from behind.
/// </summary>
internal enum LineUpKind { One, Three, Rows }

/// <summary>What a kind of battle does with its line-up.</summary>
/// <param name="Confirm">The text of the button that ends the choice.</param>
/// <param name="Number">Under which the server stores it.</param>
/// <param name="Saved">The ids of the last line-up; null when each choice begins anew.</param>
/// <param name="Team">The heroes themselves, where the battle takes them instead of their ids.</param>
internal sealed record LineUpUse(int Confirm, int Number = 0, Func<int[]>? Saved = null, Func<HeroData?[]>? Team = null)
{
    private const int Done = 100624;
    private const int Ready = 100623;
    private const int Search = 100625;
    private const int Guests = 100622;

    public static LineUpUse Of(OpenSourceType source, LineUpKind kind)
    {
        var done = kind == LineUpKind.Three ? Ready : Done;
        return source switch
        {
            OpenSourceType.Dungeons when kind == LineUpKind.Three => new(done, 12, static () => Global.fightHero),
            OpenSourceType.Dungeons => new(done, 1, static () => Global.minifightHero),
            OpenSourceType.ArenaDefen => new(100617, 2, static () => Global.adFightHero),
            OpenSourceType.actGold => new(done, 3, static () => Global.ed1FightHero),
            OpenSourceType.actExpe => new(done, 4, static () => Global.ed2FightHero),
            OpenSourceType.actPower => new(done, 5, static () => Global.ed3FightHero),
            OpenSourceType.actAgile => new(done, 6, static () => Global.ed4FightHero),
            OpenSourceType.actIntel => new(done, 7, static () => Global.ed5FightHero),
            OpenSourceType.Arena => new(100616, 8, static () => Global.arenaFightHero),
            OpenSourceType.throneTeam => new(100618, 9, static () => Global.throneFightHero),
            OpenSourceType.expeditionTeam => new(100619, 10, static () => Global.expeditionFightHero),
            OpenSourceType.friendTeam => new(100620, 11, static () => Global.friendFightHero),
            OpenSourceType.endlessTrial => new(100621, 13, static () => Global.endlessTrialFightHero),
            OpenSourceType.worldBoss =>
                new(Guests, 14, static () => Global.worldBossFightHero, static () => Global.worldBossFightTeam),
            OpenSourceType.societyBoss =>
                new(Guests, 14, static () => Global.societyBossFightHero, static () => Global.societyBossFightTeam),
            OpenSourceType.TeamBoss =>
                new(Guests, 14, static () => Global.teamBossFightHero, static () => Global.teamBossFightTeam),
            OpenSourceType.Moba => new(kind == LineUpKind.Three ? Ready : Search, Team: static () => Global.mobaMyTeam),
            OpenSourceType.Moba3V3 => new(kind == LineUpKind.Three ? Ready : Search, Team: static () => Global.moba3v3MyTeam1),
            OpenSourceType.Moba5V5 => new(kind == LineUpKind.Three ? Ready : Search),
            _ => new(done),
        };
    }
}

/// <summary>
/// Keeps line-ups and stores them with the server. A saved one has its heroes place by place; of six who fight at once the sixth
/// entry says how many stand in front, and the seventh who comes from behind.
/// </summary>
[PerAccount]
internal static class LineUps
{
    public const int Places = 6;
    public const int FrontEntry = 5;
    /// <summary>The functions before this one open the places beyond the first three.</summary>
    private const int AfterLastPlace = 86;
    private const int ThreeInFront = 1;
    private const float InVain = 0.3f;
    private const int TwoInFront = 2;

    /// <summary>What the server hasn't accepted yet, in the order of its answers.</summary>
    private static Queue<Change> changes = [];

    /// <summary>Places that were closed when the player was last at home.</summary>
    private static int closed;

    private static bool hasFilled;

    /// <summary>The heroes of a saved line-up, each at their place.</summary>
    public static HeroData?[] Load(int[] saved, LineUpKind kind)
    {
        int[] ids = kind == LineUpKind.Rows ? [.. saved[..FrontEntry], saved.ElementAtOrDefault(Places)] : saved[..Places];
        return Global.GetDatasFromLocalDict(ids);
    }

    /// <summary>Of a line-up that was never saved three stand in front.</summary>
    public static bool HasThreeInFront(int[] saved) => saved[FrontEntry] != TwoInFront;

    /// <summary>Keeps the line-up and tells the server. Should that refuse it, the former one comes back.</summary>
    public static void Save(LineUpUse use, HeroData?[] heroes, LineUpKind kind, bool hasThreeInFront)
    {
        if (use.Saved?.Invoke() is not { } saved)
            return;
        var former = saved.ToArray();
        for (var i = 0; i < Places; i++)
            saved[i] = (int)(heroes[i]?.id ?? 0);
        if (kind == LineUpKind.Rows)
            (saved[FrontEntry], saved[Places]) = (hasThreeInFront ? ThreeInFront : TwoInFront, saved[FrontEntry]);
        Send(use.Number, saved.Select(static id => (long)id), saved, () => former.CopyTo(saved, 0));
    }

    /// <summary>A line-up in which nobody stands begins with the best: as many as there are places open.</summary>
    public static void FillBest(int[] team)
    {
        if (Array.Exists(team, static id => id != 0))
            return;
        foreach (var (place, hero) in playerData.GetInstance().herodataList.Order(new HeroDataComparer())
            .Take(Places - GameLibrary.GetEmbattleLockNum()).Index())
            team[place] = (int)hero.id;
    }

    /// <summary>
    /// Whether those who wait there feel this hero's blows: in the old warehouse magic misses some, and others feel nothing else.
    /// </summary>
    public static bool Reaches(OpenSourceType source, HeroData hero) => source switch
    {
        OpenSourceType.actAgile => StrikesWith(hero) != CharacterState.MagicHit,
        OpenSourceType.actIntel => StrikesWith(hero) != CharacterState.PhysicalHit,
        _ => true,
    };

    /// <summary>How much of their power heroes bring along there: those whose blows nobody feels can still bear some.</summary>
    public static float ShareOf(OpenSourceType source, HeroData hero) => Reaches(source, hero) ? 1 : InVain;

    /// <summary>
    /// Whoever joins takes a free place in the story's team, or else on call: a new friend is there in the next fight. Who wants
    /// no guides lines up alone.
    /// </summary>
    public static void Welcome(long hero)
    {
        if (Global.IsCloseBranchGuide)
            return;
        var (use, open) = (LineUpUse.Of(OpenSourceType.Dungeons, LineUpKind.Three), Places - GameLibrary.GetEmbattleLockNum());
        if (use.Saved?.Invoke() is not { } saved || saved.Contains((int)hero)
            || Array.FindIndex(saved, 0, open, static id => id == 0) is not (>= 0 and var free))
            return;
        saved[free] = (int)hero;
        Send(use.Number, saved.Select(static id => (long)id), saved, () => saved[free] = 0);
    }

    /// <summary>
    /// Whoever waited for a place in the story's team takes those that the player's level has opened meanwhile. That happens at
    /// home:
    /// the team that went into a fight is the one that is paid.
    /// </summary>
    public static void FillOpened()
    {
        if (!GameLibrary.IsMajorScene())
            return;
        var still = GameLibrary.GetEmbattleLockNum();
        for (; closed > still; closed--)
        {
            if (FirstWaiting is { } hero)
                Welcome(hero.id);
        }

        closed = still;
    }

    /// <summary>
    /// Who left the game before a new friend was at home finds them in the team all the same: a newcomer isn't asked to line up
    /// for that.
    /// </summary>
    public static void FillOnce()
    {
        if (hasFilled || !UI_Setting.IsQuiet || Global.IsCloseBranchGuide)
            return;
        hasFilled = true;
        for (var places = Places; places > 0 && CouldCome is { } hero; places--)
            Welcome(hero.id);
    }

    /// <summary>The best hero who isn't in the story's team; null when all are.</summary>
    public static HeroData? FirstWaiting => LineUpUse.Of(OpenSourceType.Dungeons, LineUpKind.Three).Saved?.Invoke() is { } saved
        ? playerData.GetInstance().herodataList.Where(hero => !saved.Contains((int)hero.id)).Order(new HeroDataComparer())
            .FirstOrDefault()
        : null;

    /// <summary>The same, if a place is free for them.</summary>
    public static HeroData? CouldCome => LineUpUse.Of(OpenSourceType.Dungeons, LineUpKind.Three).Saved?.Invoke() is { } saved
        && saved.Count(static hero => hero != 0) < saved.Length - GameLibrary.GetEmbattleLockNum() ? FirstWaiting : null;

    /// <summary>
    /// They have joined, but all open places are taken: says from which level on they can come along, too. Else nothing.
    /// </summary>
    public static string WaitsUntil(long hero, string name) =>
        GameLibrary.GetEmbattleLockNum() is > 0 and var closed && CouldCome == null
        && LineUpUse.Of(OpenSourceType.Dungeons, LineUpKind.Three).Saved?.Invoke() is { } saved && !saved.Contains((int)hero)
        && Tables.Row<UnLockFunctionNode>(AfterLastPlace - closed) is { } next
            ? string.Format(TI18N.GetLang("WaitsForPlace"), name, next.condition_parameter) : "";

    /// <summary>Tells the server who stands where, from place 1, and how to go back if it refuses.</summary>
    public static void Send(int number, IEnumerable<long> heroes, object lineUp, Action undo)
    {
        var places = new OrderedDictionary<string, long>();
        foreach (var hero in heroes)
            places.Add((places.Count + 1).ToString(CultureInfo.InvariantCulture), hero);
        changes.Enqueue(new Change(lineUp) { Undo = undo });
        ClientSendDataMgr.GetSingle().GetHeroSend()
            .SendAssignFightHero(number, places, FormationModule.formationTypeId, C2SMessageType.Active);
    }

    /// <summary>The server has answered the oldest change.</summary>
    public static void OnAnswer(bool isAccepted)
    {
        if (!changes.TryDequeue(out var change) || isAccepted)
            return;

        // A later one that is still on its way was made on top of this one.
        if (changes.FirstOrDefault(later => later.LineUp == change.LineUp) is { } later)
            later.Undo = change.Undo;
        else
            change.Undo();
        if (Control.GetUI<UISceneEntry>(UIPanelID.SceneEntry) is { } dialog)
            dialog.RefreshUI();
    }

    private static byte StrikesWith(HeroData hero) =>
        hero.attrNode?.skill_id is [var first, ..] && GameLibrary.skillNodeList?.GetValueOrDefault(first) is { } strike
        ? strike.types : (byte)0;

    private sealed record Change(object LineUp)
    {
        public required Action Undo { get; set; }
    }
}
