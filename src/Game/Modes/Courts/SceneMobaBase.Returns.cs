using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who falls is away for a while, and begins anew at home.
public abstract partial class SceneMobaBase
{
    private const int HeroesOfSide = 3;
    private const float AutoAfter = 0.2f;

    /// <summary>Faces of the other side's heroes, shown while they are away. The own side has its portraits.</summary>
    private HeroRebornThumb[] rebornThumbs = [];

    private CharacterState? Steered => herosBlue.ElementAtOrDefault(mControPlayert);

    /// <summary>A hero's place among the six.</summary>
    public static int GetPos(CharacterData hero) => hero.memberId + (hero.groupIndex == Blue ? 0 : HeroesOfSide);

    /// <summary>Makes a hero of the match, at the beginning and after each fall.</summary>
    protected abstract CharacterState? CreateHero(CharacterData data);

    protected void InitHeroRebornThumbs()
    {
        rebornThumbs = SceneUIManager.instance.Alive()?.FindRebornThumbs() ?? [];
        foreach (var thumb in rebornThumbs)
            thumb.Object.Active = false;
    }

    private void OnHeroDead(CharacterState dead)
    {
        var (hero, isOwn) = (dead.CharData!, dead.groupIndex == Blue);
        HandleKillInfo(dead);
        if (isOwn)
            (ScoreRed, allHeroDeadCount) = (ScoreRed + 1, allHeroDeadCount + 1);
        else
            ScoreBlue++;
        RefreshInfo();
        if (!isOwn)
            ShowThumb(hero, RebornCD);
        CDTimer.GetInstance().AddCD(1, (left, _) =>
        {
            if (this == null || IsOver)
                return;
            if (!isOwn)
                ShowThumb(hero, left);
            if (left == 0)
                Return(hero);
        }, RebornCD);
        if (!isOwn)
            return;
        IconOf(hero).Alive()?.HeroDead(RebornCD);
        if (dead == Steered)
            SceneUIManager.instance.Alive()?.pnReborn.Alive()?.ShowRebornCD(RebornCD);
        if (!Steered.IsStanding())
            LookAtMate();
    }

    /// <summary>Who is away watches the mate who is nearest to where they look, as long as there is one.</summary>
    private void LookAtMate()
    {
        if (ThirdCamera.instance.Alive() is not { } camera || IsOver)
            return;
        var mate = herosBlue.Where(static mate => mate.IsStanding())
            .MinBy(mate => Vector3.Distance(mate!.Object.Position, camera.Object.Position));
        camera._MainPlayer = mate.Alive()?.Object;
    }

    private void Return(CharacterData data)
    {
        if (CreateHero(data) is not { } hero)
            return;
        data.mobaMoraleReset();
        hero.InitMaxHp();
        if (data.groupIndex != Blue)
            return;
        ShowTeam();
        if (hero != Steered)
            return;
        SceneUIManager.instance.Alive()?.pnReborn.Alive()?.HideRevornCD();
        CDTimer.GetInstance().AddCD(AutoAfter, (_, _) => CharacterManager.GetOrCreate().SwitchAutoMode(GameLibrary.autoMode));
    }

    /// <param name="seconds">Until the hero is back; 0 for one who is there.</param>
    private void ShowThumb(CharacterData hero, int seconds)
    {
        if (rebornThumbs.ElementAtOrDefault(hero.memberId) is not { } thumb || thumb == null)
            return;
        thumb.Object.Active = seconds > 0;
        thumb.SpHeadIcon.SpriteName = (hero as HeroData)?.heroSkin?.iconName ?? hero.attrNode?.icon_name ?? "";
        thumb.LaRebornCD.Text = seconds.ToString(CultureInfo.InvariantCulture);
    }
}
