using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A team on the Gladiators' Stage: the player's own, which defends their place, or somebody's to be challenged.
/// </summary>
public sealed class UIPVPPlayer : Component
{
    private const int RowLength = 3;

    public Label playerName, rankL, lvlL, fcL;
    public GUISingleButton dearBtn;

    /// <summary>Three in front, three behind, and one more. As in the line-up those behind stand above.</summary>
    public List<FormationHeroIconItem> HeroList = [];
    public List<SceneObject> heroPos = [];

    /// <summary>Whose card it is; nobody on the own one, and on one that is empty.</summary>
    public ArenaHero? hero { get; private set; }

    private static playerData Player => playerData.GetInstance();

    /// <summary>The own team.</summary>
    public void RefreshUI(TeamInfo team)
    {
        var heroes = team.standPoint.Values.Select(Player.GetHeroDataByID).OfType<HeroData>();
        playerName.Text = TI18N.GetLang(100417);
        rankL.Text = Player.selfData.rank > 0 ? Say(100418, Player.selfData.rank) : TI18N.GetLang(100421);
        lvlL.Text = Say(100419, Player.selfData.level);
        fcL.Text = Say(100420, (long)MathF.Round(heroes.Sum(static hero => hero.fc)));
        RefreshData(team, point => Player.GetHeroDataByID(team.standPoint.GetValueOrDefault(point)));
    }

    /// <summary>Somebody else's team, or nobody's.</summary>
    public void RefreshUID(ArenaHero? opponent)
    {
        hero = opponent;
        dearBtn.state = opponent == null ? ButtonState.Disabled : ButtonState.Normal;
        if (opponent == null)
        {
            (playerName.Text, rankL.Text, lvlL.Text, fcL.Text) =
                (" ", TI18N.GetLang(100421), TI18N.GetLang(100422), TI18N.GetLang(100423));
            HeroList.ForEach(static icon => icon.Object.Active = false);
            Object.Find("HidesBefore")!.Active = Object.Find("HidesBehind")!.Active = false;
            return;
        }

        playerName.Text = Label.Escape(opponent.nm);
        (rankL.Text, lvlL.Text, fcL.Text) = (Say(100424, opponent.rk), Say(100425, opponent.lvl), Say(100426, opponent.fc));
        var team = new TeamInfo();
        team.Reset(opponent.formation_type, opponent.herolist);
        RefreshData(team, point => team.standPointHeroData.GetValueOrDefault(point));
    }

    private static string Say(int text, long number) => TI18N.GetLang(text) + FerrowUtil.Amount(number);

    /// <summary>Who hides stands at the end of the row that has room, and is called so.</summary>
    private void RefreshData(TeamInfo team, Func<FormationPointIndex, HeroData?> heroAt)
    {
        HeroList.ForEach(static icon => icon.Object.Active = false);
        if ((FormationModule.GetFormationTypeData(team.formationId)
            ?? FormationModule.GetFormationTypeData(FormationModule.First)) is not { } formation)
            return;
        var rows = formation.pointInfo.Keys.Order().ToLookup(FormationUtil.RowOf, heroAt);
        var (front, back) = (rows[FormationPosType.FPT_Front].ToList(), rows[FormationPosType.FPT_Back].ToList());
        var hidesBefore = front.Count < RowLength;
        var row = hidesBefore ? front : back;
        while (row.Count < RowLength - 1)
            row.Add(null);
        var hidden = rows[FormationPosType.FPT_Sneak].ToArray();
        row.AddRange(hidden);
        var isSomebodyHiding = hidden is [{ id: > 0 }, ..];
        (Object.Find("HidesBefore")!.Active, Object.Find("HidesBehind")!.Active) =
            (isSomebodyHiding && hidesBefore, isSomebodyHiding && !hidesBefore);
        foreach (var (at, one) in front.Take(RowLength).Index()
            .Concat(back.Take(RowLength).Select(static (one, at) => (at + RowLength, one))))
        {
            if (one is not { id: > 0 })
                continue;
            HeroList[at].Object.Active = true;
            HeroList[at].RefreshUI(one, false);
            HeroList[at].ShowClass();
            // beside the mark there is room for no more
            HeroList[at].lvlLabel.Text = one.lvl.ToString(CultureInfo.InvariantCulture);
        }
    }
}
