using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// How a guest of the story is seen as he comes: whole, with all that he holds, between the dark bars, and doing what tells who he is.
public partial class BossChuChang
{
    /// <summary>The movement that a guest has for it, in his own text: it ends in a pose to the player.</summary>
    private const string Own = "enters";

    /// <summary>Whoever steers comes near to him for so long, and then looks at him until his movement is over, at least and at most so long: he is in his pose once they are there, and stays in the picture from then on. No press ends it sooner than this.</summary>
    private const float QuickRush = 0.8f, QuickSeconds = 1, LongSeconds = 1.7f, Posed = 0.8f, LeastSeen = 1.6f, KnownSeen = 0.3f;

    /// <summary>One looks down on him by so many degrees, and the picture begins so much further away, as a share of its way to him.</summary>
    private const float LooksDown = 5, Back = 0.35f;

    /// <summary>How much of half the picture he takes, to the sides, up to the upper bar (he leaps) and down to the one with his name.</summary>
    private const float Wide = 0.86f, Above = 0.66f, Below = 0.59f;

    private const float Step = 0.1f;

    /// <summary>The first guest after a bell has woken hears it as soon as he is in his pose, for so long: one reads why, and knows what will help one later (<see cref="HomeBell"/>). No press ends that, and he dances on so long in the fight.</summary>
    private const float Hears = 1.3f, DancesHere = 1.3f, DancesOn = 2;
    private PoseClip? steps;
    private bool isDancing;

    private static bool MustDance => IsQuick && StoryRules.NewBell > 0;

    /// <summary>The others have something else in mind for him (<see cref="BellDeed"/>).</summary>
    private static bool DancesToFirst => StoryRules.NewBell == 1;

    private static readonly Curve EaseOut = new(new CurveKey(0, 0, 2), new CurveKey(1, 1));

    private ModelRenderer? looks;
    private PoseClip? act;
    private float actsSince;

    /// <summary>The level in which somebody was shown last: who fights there again has seen him.</summary>
    private static int shownIn;
    private bool isKnown;
    private Vector3 aside;

    /// <summary>The fight begins with the end of the show, at once.</summary>
    private static bool IsQuick => StoryRules.IsStory && CharacterManager.IsSteered;

    /// <summary>Puts the camera where one sees all of him in his pose, and before that from further away.</summary>
    /// <returns>The way that it still has to him.</returns>
    private Vector3 PresentWhole(CharacterState boss)
    {
        Present(boss);
        (looks, actsSince) = (boss.GetComponent<ModelRenderer>(), Time.Seconds);
        (isKnown, shownIn) = (shownIn == GameLibrary.dungeonId || GameLibrary.LevelIsPass(GameLibrary.dungeonId), GameLibrary.dungeonId);
        act = looks!.Model.Alive()?.Clip(Own);
        aside = BeforeThings(boss.Object, boss.Object.Forward);
        (looks.Turned, looks.Aside) = (0, aside);
        var seen = new List<Vector3>();
        var at = Posed;
        do
            seen.AddRange(Framing.Corners(looks, act, at, boss.Object.Position + aside).Select(static corner => corner.At));
        while (act != null && (at += Step) < act.Length);

        var (into, (sin, cos)) = (-boss.Object.Forward, MathF.SinCos(LooksDown * Maths.Radians));
        var (up, ahead, half) = (Vector3.UnitY * cos + into * sin, into * cos - Vector3.UnitY * sin, MathF.Tan(mCamera!.FieldOfView * Maths.Radians / 2));
        var eye = Framing.Eye(seen, ahead, up, half * Wide * Input.ScreenWidth / Input.ScreenHeight, half * Above, half * Below);
        var way = ahead * (Vector3.Distance(eye, boss.Object.Position + aside) * Back);
        mCamera.Object.Position = eye - way;
        mCamera.Object.Rotation = Maths.LookRotation(ahead, Vector3.UnitY);
        return way;
    }

    /// <summary>Where something stands between him and the eye, he is seen before it.</summary>
    /// <param name="ahead">From him to the eye.</param>
    internal static Vector3 BeforeThings(SceneObject boss, Vector3 ahead)
    {
        const float free = 2.5f, least = 1.5f, most = 4, step = 0.5f;
        if (!Navigation.Ray(boss.Position, boss.Position + ahead * free, out _))
            return default;
        for (var far = least; far <= most; far += step)
        {
            if (Navigation.Nearest(boss.Position + ahead * far, out var place, 0.1f) && !Navigation.Ray(place, place + ahead * free, out _))
                return ahead * far;
        }

        return default;
    }

    /// <summary>He looks at the player, whatever the fight would have him do.</summary>
    private void Act()
    {
        if (!isShowing || mCamera == null || looks == null)
            return;
        (looks.Turned, looks.Aside, looks.Leans, looks.Gaze) = (0, aside, 0, mCamera.Object.Position);
        if (MustDance && !isDancing && Time.Seconds > actsSince + Hears)
        {
            (isDancing, steps) = (true, DancesToFirst ? looks.Model.Alive()?.Clip(BellDance.Steps) : null);
            BellDeed.Show(StoryRules.NewBell, looks.Object, DancesHere);
            if (banner.Alive()?.GetComponentBelow<Label>() is { } name)
                name.Text = DancesToFirst ? string.Format(TI18N.GetLang("bells_dance"), bossName) : string.Format(TI18N.GetLang("bells_deed"), StoryRules.NewBell, BellDeed.Tell(StoryRules.NewBell));
        }

        if (isDancing && DancesToFirst)
            looks.Turned = BellDance.Turned(Time.Seconds - actsSince - Hears);
        if (isDancing && steps != null)
            looks.Staged = (steps, Time.Seconds - actsSince - Hears);
        else if (act != null)
            looks.Staged = (act, Time.Seconds - actsSince);
    }

    private void Rest()
    {
        if (looks != null)
            (looks.Staged, looks.Gaze, looks.Aside) = (null, null, default);
        looks = null;
    }
}
