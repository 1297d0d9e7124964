using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A hero falls: who goes on, what would have helped, and how the fallen come back.
public abstract partial class HeroTeamScene
{
    /// <summary>What struck down the last hero who fell, and what they could have done; empty while all stand.</summary>
    public string Advice { get; private set; } = "";

    /// <summary>The hero whom the player steered until they fell, by their place; none before the first fall.</summary>
    private int? lost;

    /// <summary>A fallen hero comes back, as a new unit.</summary>
    public override void HeroReborn(int index)
    {
        if (mCurHero.ElementAtOrDefault(index) is not { } dead || CreateMainHeros(SlotOf(dead)) is not [var back, ..])
            return;
        mCurHero[index] = back;
        Watch(back);
        OnReborn(back);
        if (!AreTogether)
            SendToBench(back);
        else
            PlaceReborn(back, index);
        if (index == mControPlayert || Steered is not { isDie: false })
            TakeControl(index, null); // nobody else was left to steer
        else
            ShareRoles();
        ShowHero(index);
        if (GameLibrary.autoMode)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
    }

    /// <summary>They come back only to be seen: nobody fights any more, and stars go by who fell.</summary>
    protected override void RaiseFallen()
    {
        if (!AreTogether || !StoryRules.IsStory)
            return;
        for (var i = 0; i < mCurHero.Count; i++)
        {
            var dead = mCurHero[i];
            var slot = Array.FindIndex(Global.Heros(0), hero => hero?.id == dead.heroId);
            if (!dead.isDie || slot < 0 || CreateMainHeros(slot) is not [var back, ..])
                continue;
            if (dead != null)
            {
                back.Object.Position = dead.Object.Position;
                dead.Object.Active = false;
            }
            else
            {
                PlaceReborn(back, i);
            }

            back.SetHpBarEnable(false);
            mCurHero[i] = back;
            if (i != (lost ?? mControPlayert))
                continue;
            mControPlayert = i;
            CharacterManager.GetOrCreate().ChangePlayer(back);
            ThirdCamera.instance.Alive()?.Turn(back.Object);
        }
    }

    /// <summary>Seconds after which the fallen may be called back, once nobody fights; 0 for never.</summary>
    protected virtual float SecondsUntilReturn => 0;

    /// <summary>Whether nobody is fighting, so that the fallen may come back.</summary>
    protected virtual bool IsQuiet => breakoffAttack <= 0;

    /// <summary>A hero has fallen. The next one takes over; without one the battle is lost.</summary>
    protected virtual void HeroDeadHandle(CharacterState dead)
    {
        HasLesson = TeachesBy(dead);
        if (SecondsUntilReturn > 0)
            IconOf(dead).Alive()?.HeroDead(SecondsUntilReturn);
        else
            IconOf(dead).Alive()?.HeroDeadCantReborn();
        playerDeadNum++;
        var next = mCurHero.FindIndex(static hero => !hero.isDie);
        if (next < 0)
            WinCondition(false, false);
        else if (dead == Steered)
            GoOnAs(next, dead);
    }

    /// <summary>Whoever has just fallen gets up in the next moment: nobody has to hear that they are somebody else.</summary>
    protected virtual bool IsBackAtOnce => false;

    /// <summary>Whoever loses their hero is somebody else from now on, and has to notice.</summary>
    private void GoOnAs(int index, CharacterState dead)
    {
        lost ??= mCurHero.IndexOf(dead);
        Steer(index);
        if (Steered is { isDie: false } next && !IsBackAtOnce)
            SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowChange(dead, next);
    }

    /// <summary>The player's own hero goes by the name that the player has given them.</summary>
    private static string NameOf(CharacterState hero) =>
        hero.heroId == GameLibrary.mainPlayer && playerData.GetInstance().selfData.playeName is { Length: > 0 } name ? Label.Escape(name) : hero.CharData?.attrNode?.name ?? "";

    /// <summary>What to tell of a hero's fall.</summary>
    protected virtual string Explain(CharacterState dead)
    {
        // A thing of his that nobody holds is a guest's own doing.
        var by = dead.LastAttackBy.Alive()?.CharData?.attrNode?.name is { Length: > 0 } name ? name : bossCs.Alive()?.CharData?.attrNode?.name ?? "";
        var fell = by.Length > 0 ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HeroFell"), NameOf(dead), by) : "";
        if (Fall.Length == 0 || mCurHero.IndexOf(dead) == (lost ?? mControPlayert))
            (Fall, WhatToTry) = (fell, HowToStand(dead));
        return fell.Length > 0 && TeachesBy(dead) ? fell + " " + HowToStand(dead) : fell;
    }

    /// <summary>The two parts of it: who fell to whom, the player's own hero if they did, and what to try.</summary>
    internal string Fall { get; private set; } = "";

    internal string WhatToTry { get; private set; } = "";

    /// <summary>Who has a word for the player after a defeat: a friend who was there, else their own hero.</summary>
    internal HeroData? Adviser => (mCurHero.FindLast(hero => mCurHero.IndexOf(hero) != (lost ?? mControPlayert)) ?? mCurHero.FirstOrDefault())?.CharData as HeroData;

    /// <summary>Lost while heroes still stand: what they looked after is gone, or they were caught. No gear would have helped, but what the level is about.</summary>
    internal bool IsLostStanding => isDungeonsEnd && !isWin && StoryRules.IsStory && mCurHero.Exists(static hero => hero != null && !hero.isDie);

    /// <summary>Lost to a guest who has most of his health left: whoever steered hasn't found out what his game is. To know that helps more than any gear.</summary>
    internal bool IsLostInTheDark => isDungeonsEnd && !isWin && StoryRules.IsEarlyOrdinary && !GameLibrary.autoMode
        && enemy.Exists(static foe => foe.Alive() is { isDie: false, state: Modestatus.Boss, hpPercent: > 0.5f });

    /// <summary>What is told of the last fall says what to do about it, too.</summary>
    internal bool HasLesson { get; private set; }

    /// <summary>Nobody has fallen, and it is lost all the same: that is why, and stronger heroes wouldn't have helped.</summary>
    internal void Explain(string why) => (Advice, HasLesson, IsNobodysFall) = (why, true, true);

    internal bool IsNobodysFall { get; private set; }

    private bool TeachesBy(CharacterState dead) => mCurHero.Count > 1 || !isLed || WasMarked(dead);

    protected virtual string HowToStand(CharacterState dead) => TI18N.GetLang(WasMarked(dead) ? "GuestFellMarked" : !isLed && StoryRules.IsStory ? mCurHero.Count > 1 ? "FriendsWantLead" : "AloneWantsLead" : "GuestFellPlain");

    /// <summary>Red ground was their undoing, whoever struck last.</summary>
    private static bool WasMarked(CharacterState dead)
    {
        const float lately = 6;
        return dead.LastBlow is { warn_time: > 0 } || StoryRules.IsStory && Time.Seconds < dead.MarkedAt + lately;
    }

    /// <summary>A fallen hero has come back as another unit.</summary>
    protected virtual void OnReborn(CharacterState back) { }

    /// <summary>Who comes back stands beside the steered hero.</summary>
    protected virtual void PlaceReborn(CharacterState back, int index)
    {
        if (Steered is { } leader)
            back.Object.Position = Near(leader.Object.Position + new Vector3(Chance.Range(-1f, 1f), 0, Chance.Range(-1f, 1f)));
    }
}
