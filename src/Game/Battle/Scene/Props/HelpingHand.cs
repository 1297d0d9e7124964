using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// In the first two levels nobody is beaten, but in the second who hasn't taken a step since red ground last met them. Whoever has nothing left goes head over heels and lies flat, everybody stops, and whoever did it comes and puts them on their feet again, with a word.
/// That costs the star for staying on them. Later a friend does it for who wears something that keeps them afloat, and that costs nothing. Auto has nothing of it.
/// </summary>
internal sealed class HelpingHand(HeroTeamScene battle)
{
    /// <summary>With less than this share of all health one goes down: what guests do leaves a little. No blow leaves less, and one gets up with so much.</summary>
    private const float Empty = 0.2f, Keeps = 0.01f, Back = 0.6f;

    /// <summary>One flies, lies there, is come to, and is up again; then it goes on.</summary>
    private const float Flies = 0.6f, Comes = 1, Up = 2.7f, Rises = 0.35f, All = 3.2f;

    private const float High = 1.5f, Over = 1.25f, Thin = 0.2f, Beside = 1.15f, WordsSeconds = 2.4f;
    private const long Flat = 306000037;

    private CharacterState? hero, helper, kept, caught;
    private Vector3 way, place;
    private float since, back;
    private int falls, step;

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        if (hero != null)
        {
            Lift();
            return;
        }

        if (caught.Alive() is { } saved)
        {
            caught = null;
            if (saved.IsStanding())
                Fall(saved, battle.mCurHero.Where(friend => friend != saved && friend.IsStanding() && !SceneBaseManager.IsCarried(friend.Object))
                    .MinBy(friend => Vector3.DistanceSquared(friend.Object.Position, saved.Object.Position)));
            return;
        }

        var own = StoryRules.IsHelpedUp && !battle.HasOnlyStood && CharacterManager.Steered is { } steered && steered.IsStanding() ? steered : null;
        if (own != kept)
            kept.Alive()?.Keeps = 0; // auto has to look after them now
        kept = own;
        if (own == null)
            return;
        own.Keeps = Keeps;
        if (own.hpPercent < Empty && battle.AllowsHelp && !battle.IsDecided && !battle.Bell.IsHeard && Nearest(own) is { } foe)
        {
            back = Back;
            Fall(own, foe);
            battle.NoteTumble();
        }
    }

    /// <summary>The player's hero has nothing left, and doesn't end here: one sees them fall, and a friend pull them up with so much of their health. Who is carried just goes on.</summary>
    public void Catch(CharacterState own, float share)
    {
        if (SceneBaseManager.IsCarried(own.Object) || !battle.AllowsHelp || battle.IsDecided)
        {
            own.currentHp = (int)(own.maxHp * share);
            return;
        }

        (own.currentHp, own.Keeps) = (1, 1); // until the stillness in which they fall has ended
        (caught, back) = (own, share);
    }

    private CharacterState? Nearest(CharacterState own) => battle.bossCs.Alive() is { isDie: false } guest ? guest
        : battle.enemy.Where(static foe => foe.IsStanding()).MinBy(foe => Vector3.DistanceSquared(foe.Object.Position, own.Object.Position));

    private void Fall(CharacterState own, CharacterState? by)
    {
        var into = ThirdCamera.Into;
        var right = Maths.RightOf(into);
        (hero, helper, since, step, place) = (own, by, Time.Seconds, 0, (by.Alive() ?? own).Object.Position);
        way = Vector3.Dot(own.Object.Position - place, right) < 0 ? -right : right; // across the picture one sees all of it
        own.SetCurrentHp(1);
        battle.Bell.HoldStill(All);
        own.AddStatesOf(Flat, by.Alive() ?? own);
        FightSounds.Tell("bowled", own);
        ThirdCamera.Shake(1);
    }

    private void Lift()
    {
        var gone = Time.Seconds - since;
        if (!hero.IsStanding() || gone > All || !CharacterManager.IsSteered)
        {
            End();
            return;
        }

        var (flown, up, tall) = (Math.Min(1, gone / Flies), Math.Clamp((gone - Up) / Rises, 0, 1), ThirdCamera.HeightOf(hero!.Object));
        hero.Pose(way, up < 1 ? Over * flown * (1 - up) : 0, High * Maths.Thrown(flown) - (tall / 2 - Thin) * flown * (1 - up) + MathF.Sin(up * MathF.PI) / 2);
        if (step == 0 && flown == 1)
        {
            step++;
            Rolling.Dust(hero.Object.Position);
            FightSounds.Tell("bowled", hero);
            ThirdCamera.Shake(2);
        }
        else if (step == 1 && gone > Comes)
        {
            step++;
            Come();
        }
        else if (step == 2 && gone > Up)
        {
            step++;
            hero.Hp(-(int)(back * hero.maxHp), HUDType.Cure, true, hero, false);
            FightSounds.Tell("spring", hero);
            LetFight(true);
        }
    }

    /// <summary>Beyond them, so that one sees both.</summary>
    private void Come()
    {
        if (!helper.IsStanding())
            return;
        var into = ThirdCamera.Into;
        GoTo(Navigation.Nearest(hero!.Object.Position + (into - way / 2) * Beside, out var ground, Beside / 2) ? ground : place);
        helper!.Object.FaceTo(hero.Object.Position);
        if (IsFriend)
        {
            LetFight(false);
            FightWords.Say(helper.Object, FirstTimes.Another("FriendPullsUp"), WordsSeconds);
            return;
        }

        var words = TI18N.GetLang(helper == battle.bossCs ? "HelpsUp" + GameLibrary.dungeonId : "HelpsUp").Split('|');
        FightWords.Say(helper.Object, words[Math.Min(falls++, words.Length - 1)], WordsSeconds);
    }

    private bool IsFriend => helper.Alive()?.groupIndex == CharacterManager.playerGroupIndex;

    /// <summary>A friend has their hands full until both stand.</summary>
    private void LetFight(bool mayFight)
    {
        if (!IsFriend || !helper.IsStanding() || helper == CharacterManager.Steered || helper!.GetComponent<BasePlayerAI>().Alive() is not { } mind)
            return;
        mind.aiSkillHandler.Alive()?.Stand(true);
        mind.Enabled = mayFight;
    }

    private void GoTo(Vector3 there)
    {
        var from = helper!.Object.Position;
        helper.Object.Position = there with { Y = from.Y };
        helper.HopFrom(from);
        Rolling.Dust(there);
    }

    private void End()
    {
        if (hero.Alive() != null)
            hero!.Pose(way, 0, 0);
        if (step == 2)
            LetFight(true);
        if (helper.IsStanding() && step > 1 && !IsFriend)
            GoTo(place);
        (hero, helper) = (null, null);
    }
}
