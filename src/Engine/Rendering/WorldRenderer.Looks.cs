using System.Numerics;

namespace Harbour.Engine;

/// <content>The shaders of things: each look has one that does no more than it needs.</content>
public sealed partial class WorldRenderer
{
    /// <summary>Where shadows fall on less ground than this, one sees them from close by.</summary>
    private const float SoftBelow = 8;

    /// <summary>
    /// Where the picture is calm, things are wholly; the sea less, or no day would be sunny. The ground is a stage: it keeps its colours, and light gathers on it.
    /// </summary>
    private const float CalmOfWater = 0.7f;

    /// <summary>The stage has so much of the dark that falls on what surrounds it.</summary>
    private const float DimOfStage = 0.4f;

    /// <summary>What surrounds a calm picture lies in a haze that begins nearer, and is thicker.</summary>
    private const float HazeNearer = 0.35f, HazeThicker = 1;

    /// <summary>However far the eye steps back, haze only begins so much further away than whom it looks at: the ground under them keeps its colours.</summary>
    private const float ClearBeyond = 1.2f;

    private readonly Kind?[] kinds = new Kind?[(int)Look.All + 1]; // made when one is first needed

    /// <summary>The least that a shader has to do for a thing.</summary>
    private Look LookOf(DrawItem item, Mesh mesh, in Picture picture)
    {
        var soft = picture.HasShadows && picture.View.ShadowSpan < SoftBelow ? Look.Soft : 0;
        if (item.IsMoving)
            return Look.Moving | (item.IsOutOfShade ? Look.Sunlit : soft);
        if (mesh.IsWater)
            return Look.Water;
        return (item.BuffersOf(mesh).Sways ? Look.Swaying : 0) | (picture.View.Calm > 0 && !mesh.CastsShadow ? Look.Stage : 0)
            | (picture.HasShadows && shadows.Covers(item.Middle, item.Half) ? soft : Look.Sunlit);
    }

    /// <summary>What a shader must be able to do. Each word is one that the shaders know.</summary>
    /// <summary>What somebody is proud of is so much larger at most, and in this light.</summary>
    private const float Swells = 0.45f;
    private static readonly Colour Proud = new(1, 0.9f, 0.6f, 0.6f);

    [Flags]
    private enum Look
    {
        Plain = 0,
        Moving = 1,
        Water = 2,

        /// <summary>The wind moves it.</summary>
        Swaying = 4,

        /// <summary>No shadow falls on it.</summary>
        Sunlit = 8,

        /// <summary>Shadows are seen from close by.</summary>
        Soft = 16,

        /// <summary>Ground on which one fights.</summary>
        Stage = 32,
        All = 63,
    }

    /// <summary>The shaders of things that look alike, and where their values live.</summary>
    private sealed class Kind
    {
        private readonly Shader lit;
        private readonly int mesh, bones, tint, flash, dye, dyeFrom, lampCount, lamps;
        private readonly int time, view, sun, eye, sunWay, sunColour, skyColour, groundColour, rimColour, fog, fogWay, corners,
            sharpness, gusts, woken, clouds, calm;
        private readonly bool isOnStage, isStage;
        private int begunFor;
        private float calmOfPicture;

        public Kind(Look look)
        {
            isOnStage = look == (Look.Moving | Look.Sunlit);
            isStage = look.HasFlag(Look.Stage);
            lit = new Shader("world", look.ToString().ToUpperInvariant().Replace(",", "", StringComparison.Ordinal));
            (mesh, bones, tint, flash, dye, dyeFrom) = (lit.Find("mesh"), lit.Find("bones"), lit.Find("tint"), lit.Find("flash"),
                lit.Find("dye"), lit.Find("dyeFrom"));
            (lampCount, lamps, view, sun, eye) = (lit.Find("lampCount"), lit.Find("lamps"), lit.Find("view"), lit.Find("sunRows"),
                lit.Find("eye"));
            (sunWay, sunColour, skyColour) = (lit.Find("sunWay"), lit.Find("sunColour"), lit.Find("skyColour"));
            (groundColour, rimColour, fog, fogWay, corners) = (lit.Find("groundColour"), lit.Find("rimColour"), lit.Find("fog"),
                lit.Find("fogWay"), lit.Find("corners"));
            (time, sharpness, gusts, woken) = (lit.Find("time"), lit.Find("sharpness"), lit.Find("gusts"), lit.Find("woken"));
            (clouds, calm) = (lit.Find("clouds"), lit.Find("calm"));
            lit.Use();
            Shader.Set(lit.Find("shadows"), ShadowSlot);
        }

        /// <summary>Takes over what holds for the whole picture, once for each.</summary>
        public void Begin(int pictureNumber, in Picture picture, ReadOnlySpan<Vector4> viewRows, ReadOnlySpan<Vector4> sunRows)
        {
            lit.Use();
            if (begunFor == pictureNumber)
                return;
            begunFor = pictureNumber;
            var (from, light) = (picture.View, picture.Light);
            calmOfPicture = from.Calm;
            Shader.Set(view, viewRows);
            // Without shadows everything lies beside the map.
            Shader.Set(sun, picture.HasShadows ? sunRows : [new(0, 0, 0, 9), default, default]);
            Shader.Set(sharpness, viewRows[1].AsVector3().Length() * Margin);
            Shader.Set(time, from.Seconds);
            Shader.Set(woken, new Vector4(light.WokenAt, light.WokenAround));
            if (clouds >= 0)
                Shader.Set(clouds, light.Clouds);
            if (gusts >= 0)
                Shader.Set(gusts, Scenery.Current.Gusts.At(from.Seconds));
            Shader.Set(eye, from.OrthographicSize > 0 ? from.Position - from.Forward * 100 : from.Position);
            Shader.Set(sunWay, isOnStage ? from.StageLight(light.SunWay) : light.SunWay);
            Shader.Set(sunColour, light.Sun);
            Shader.Set(skyColour, light.Sky);
            Shader.Set(groundColour, light.Ground);
            Shader.Set(rimColour, light.Rim);
            var around = calm >= 0 ? from.Calm : 0;
            Shader.Set(fog, new Vector4(light.Fog, light.FogDensity * (1 + HazeThicker * around)));
            var linear = light.FogKind == FogKind.Linear && light.FogDensity > 0
                ? 1 / MathF.Max(0.01f, light.FogTo - light.FogFrom) : 0;
            var clear = from.Clearing.W > 0 ? Vector3.Distance(from.Position, from.Clearing.AsVector3()) * ClearBeyond : 0;
            Shader.Set(fogWay, new Vector4(MathF.Max(light.FogFrom * (1 - HazeNearer * around), clear), linear, light.FogKind == FogKind.Squared ? 1 : 0, 0));
            Shader.Set(corners, from.HasDarkCorners ? Margin : 0f);
        }

        public int Draw(DrawItem item, Mesh shape, float bright, ReadOnlySpan<Vector4> near, ReadOnlySpan<Vector4> sides,
            Vector3? eye = null, bool isWorn = false)
        {
            var pride = isWorn && shape == item.Worn[0] ? item.Pride : 0;
            var size = 1 + (shape.IsOnHands ? 0 : pride * Swells); // a glove would come out of the shield
            Shader.Set(mesh, size == 1 ? new Vector4(shape.Origin, shape.Grain) : new Vector4(Vector3.Lerp(shape.Heart, shape.Origin, size), shape.Grain * size));
            Shader.Set(bones, isWorn ? item.RowsOfWorn : item.Rows);
            if (isStage)
                bright = Maths.Lerp(1, bright, DimOfStage);
            // what is dim turns to blue
            Shader.Set(tint, item.Tint.ToVector()
                * new Vector4(bright * bright, bright * bright, bright * MathF.Sqrt(bright), 1));
            if (calm >= 0)
                Shader.Set(calm, calmOfPicture * (shape.IsWater ? CalmOfWater : 1));
            Shader.Set(flash, (pride == 0 ? item.Flash : Proud.WithAlpha(pride * Proud.A)).ToVector());
            Shader.Set(dye, item.Dye);
            Shader.Set(dyeFrom, item.DyeFrom);
            Shader.Set(lampCount, near.Length / 2);
            if (near.Length > 0)
                Shader.Set(lamps, near);
            return item.Draw(shape, sides, eye);
        }

        public void Free() => lit.Free();
    }
}
