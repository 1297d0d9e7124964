/*
 * Moves the player's control between heroes of the blue side and keeps health bars, portraits and
 * name labels in step with it. The shared state is mControPlayert, which serves as index into
 * herosBlue and herosDataBlue and is also compared with memberId, so list place and memberId must
 * agree. ChangeControllerPlayer writes it and then passes the old hero, if still standing, and the
 * new one through ShareRole, which reads it to decide who obeys the player. ShowTeam refreshes the
 * portraits, for instance after a hero has returned, while KeepNamesApart runs anew in each late
 * frame.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player's side at the edge of the screen. A tap on a mate changes places with them: each goes on with the other's hero.
public abstract partial class SceneMobaBase
{
    private const int ChangesText = 102018;

    /// <summary>
    /// False only when another index is asked for, the steered hero lives and CheckPlayerSkillState
    /// gives true. The mate at that index is not looked at here; ChangeControllerPlayer itself
    /// turns down a missing or fallen one.
    /// </summary>
    public override bool CanChangeControllerPlayer(int index) =>
        index == mControPlayert || Steered is not { isDie: false } hero || hero.pm?.CheckPlayerSkillState() != true;

    public override void ChangeControllerPlayer(int index, bool isControl)
    {
        if (IsOver || index == mControPlayert || herosBlue.ElementAtOrDefault(index) is not { isDie: false } next)
            return;
        // Taken before mControPlayert changes, because Steered looks the hero up by that index and
        // would afterwards give the new one.
        var (old, controls) = (Steered, FightTouch._instance);
        var (left, taken) = (herosDataBlue[mControPlayert], herosDataBlue[index]);
        (left.fakeMobaPlayerName, taken.fakeMobaPlayerName) = (taken.fakeMobaPlayerName, left.fakeMobaPlayerName);
        (left.state, taken.state) = (Modestatus.NpcPlayer, Modestatus.Player);
        // Must come before both calls of ShareRole, which compare memberId with it: the old hero
        // then goes over to the AI and the new one to the player.
        mControPlayert = index;

        // What the player has just cast isn't ready sooner with another hero.
        var waits = controls == null ? [] : controls.GetPlayerSkillCd();
        if (old.IsStanding())
        {
            // The first wait goes to SetRestore and the others, in order, to SetSkills: [4, 8, 0]
            // gives a rest of 4 and skills [8, 0]. An empty array skips both.
            if (waits is [var rest, .. var skills])
            {
                old.GetComponent<AISkillHandler>()?.SetSkills(old.GetSkills(), [.. skills]);
                old.GetComponent<AISkillHandler>()?.SetRestore(rest);
            }

            ShareRole(old);
            IconOf(left).Alive()?.SwitchHeroCd();
        }

        controls.Alive()?.CancelTp();
        SceneUIManager.instance.Alive()?.pnReborn.Alive()?.HideRevornCD();
        CharacterManager.GetOrCreate().ChangePlayer(next);
        // From here on the player's list holds just the new hero.
        players = [next];
        ShareRole(next);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera._MainPlayer = next.Object;
        // Hands the new hero the waits read above, so changing places doesn't shorten them.
        controls.Alive()?.ChangeSkill(next, index, waits);
        // Follows ShareRole, which has just taken the new hero off auto. With isControl true the
        // player begins by hand; otherwise the saved setting decides.
        CharacterManager.GetOrCreate().SwitchAutoMode(!isControl && GameLibrary.autoMode);
        OfferChanges();
        RefreshInfo();
    }

    public override void ShowHealth(CharacterState unit)
    {
        base.ShowHealth(unit);
        if (!BattleUtil.IsHeroTarget(unit))
            return;
        // The ruler is set again with each showing because maxHp can change during a match, as
        // when Hearten calls InitMaxHp.
        unit.hpBar.Alive()?.SetRuler(unit.maxHp);
        if (unit.groupIndex == Blue)
            IconOf(unit.CharData!).Alive()?.RefreshHPBar(unit.hpPercent);
    }

    /// <summary>Over a hero stands who steers them.</summary>
    protected static void NameBar(CharacterState hero)
    {
        if (hero.hpBar.Alive() is not { } bar || hero.CharData is not { fakeMobaPlayerName: { Length: > 0 } player })
            return;
        bar.LaName!.Text = ChatText.Name(player);
        bar.SetRuler(hero.maxHp);
    }

    /// <summary>Of players who stand in one heap one reads the own name, and those that lie over no other.</summary>
    private void KeepNamesApart()
    {
        var read = new List<(Vector2 Middle, Vector2 Size)>();
        // True sorts before false, so the steered hero is placed first and their name can't be
        // hidden by another. The sort is stable: the rest keep list order, blue before red.
        foreach (var hero in herosBlue.Concat(herosRed).OrderByDescending(hero => hero == Steered))
        {
            if (hero.Alive()?.hpBar.Alive() is not { Object: { ActiveInTree: true } bar, LaName: { } name })
                continue;
            var (middle, size) = (ScreenSpace.FromWorld(name.Object.Position), name.PrintedSize * bar.LocalScale.X);
            // Two names overlap when their middles are closer than half the summed sizes on both
            // axes. Widths of 80 and 60 collide below 70 across, but only if the heights collide
            // too.
            name.Object.Active = !read.Exists(other => Vector2.Abs(other.Middle - middle) is var apart
                && apart.X < (other.Size.X + size.X) / 2 && apart.Y < (other.Size.Y + size.Y) / 2);
            // Hidden names are left out, so they don't hide others in turn.
            if (name.Object.Active)
                read.Add((middle, size));
        }
    }

    /// <summary>The steered hero listens to the player, the others to themselves.</summary>
    protected void ShareRole(CharacterState hero)
    {
        // Needs CharData and pm to be set. The hero's movement is stopped before the mode changes,
        // and the AI component is enabled exactly when the hero isn't steered.
        var isSteered = hero.CharData!.memberId == mControPlayert;
        hero.IsPlayer = isSteered;
        hero.priority = isSteered ? MobaAIPlayerPriority.FriendHeroHigh : MobaAIPlayerPriority.FriendHeroLow;
        hero.pm!.Stop(true);
        hero.pm.isAutoMode = !isSteered;
        AddHeroAIBySceneType(hero).Enabled = !isSteered;
        hero.ChangeHPBarColor(isSteered);
        NameBar(hero);
        MobaMiniMap.instance.Alive()?.AddMapIconByType(hero);
        ShowDirectionArrow(hero, isSteered);
    }

    /// <summary>Shows the own side. Who is away stays so.</summary>
    protected void ShowTeam()
    {
        if (UIManyPeople.instance.Alive() is not { } strip || herosBlue.Count < 2)
            return;
        foreach (var hero in herosBlue)
        {
            if (!hero.IsStanding() || hero.CharData is not HeroData data || IconOf(data) is not { } icon)
                continue;
            // Redraws only a portrait that shows another hero, counts as fallen or is hidden; the
            // others are left as they are.
            if (icon.heroid != data.id || !icon.PlayerIsAlive || !icon.Object.Active)
                icon.RefreshIcon(data.heroSkin?.iconName ?? "", data.memberId, data.id, true, hero);
        }

        strip.SetMainPlayer(mControPlayert, false);
        OfferChanges();
    }

    /// <summary>Says on whose portrait a tap changes places.</summary>
    private void OfferChanges()
    {
        foreach (var mate in herosBlue)
        {
            // A fallen mate is passed over and their prompt stays as it was; the steered hero's
            // own prompt is switched off.
            if (herosBlue.Count > 1 && mate.Alive() is { isDie: false, CharData: { } data })
                IconOf(data).Alive()?.ShowPromptText(data.memberId != mControPlayert, TI18N.GetLang(ChangesText));
        }
    }

    /// <summary>
    /// Gives null without a strip or when memberId lies outside the list, so callers must check.
    /// </summary>
    private static UIDungeonHeroIcon? IconOf(CharacterData hero) =>
        UIManyPeople.instance.Alive()?.mAllHeroIcon.ElementAtOrDefault(hero.memberId);
}
