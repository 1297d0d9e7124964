using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Both sides of a live match on their way there: who comes, with whom, in which outfit, and how far they are.</summary>
public sealed class UIPVPLoadingPanel() : MatchPage("UIShowPrepareLoadingPanel")
{
    private const int Most = 5, Width = 240;

    /// <summary>Everybody is there after so many seconds; the page goes a moment later, when the match has taken over.</summary>
    private const float LoadingSeconds = 3, Seconds = 4, Step = 0.1f;

    private Routine? loading;
    private bool hasBegun;

    public void ShowLoadingData(HeroData[] red, HeroData[] blue)
    {
        if (!IsThere)
            return;
        ShowTeam("RedHeroScroll/RedHeroGrid", red);
        ShowTeam("BlueHeroScroll/BlueHeroGrid", blue);
        loading = CoroutineUtil.Instance.WaitPerSecond(0, Seconds, Step, true, LoadTime);
    }

    public override void CloseUI()
    {
        CoroutineUtil.Instance.Stop(loading);
        base.CloseUI();
    }

    private void ShowTeam(string list, HeroData[] team)
    {
        Fill(list, "PrepareLoadHeroItem", team.Take(Most), static (row, hero) =>
        {
            Show(row.Find<Sprite>("Icon"), hero.heroSkin?.iconAtlas, hero.heroSkin?.originalPainting);
            SetText(row, "SkinName", NameOf(hero.heroSkin));
            SetText(row, "PlayerName", ChatText.Name(hero.fakeMobaPlayerName));
            SetText(row, "LoadSpeed", "0%");
            var skill = HeroAttributeData.Instance.GetSkillIconName(hero).FirstOrDefault();
            Show(row.Find<Sprite>("SkillIcon"), skill?.iconAtlas, skill?.iconName);
        });

        // Small sides stand in the middle.
        var left = Width * (Most - Math.Min(Most, team.Length)) / 2f;
        foreach (var row in Part(list).Children)
            row.LocalPosition += new Vector3(left, 0, 0);
    }

    /// <summary>Nobody is as fast as the next one, but all arrive in time.</summary>
    private void LoadTime(float passed)
    {
        if (!IsThere)
            return;
        foreach (var (at, row) in Part("RedHeroScroll/RedHeroGrid").Children.Concat(Part("BlueHeroScroll/BlueHeroGrid").Children)
            .Index())
        {
            var haste = 1 + at * 5 % 7 * 0.08f;
            SetText(row, "LoadSpeed", ((int)Math.Min(100, 100 * passed * haste / LoadingSeconds))
                .ToString(CultureInfo.InvariantCulture) + "%");
        }

        if (passed >= LoadingSeconds && !hasBegun)
        {
            hasBegun = true;
            LiveMatch.Begin();
        }

        if (passed >= Seconds)
            CloseUI();
    }
}
