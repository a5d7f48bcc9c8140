#pragma once

#include "document/model/Picture.h"
#include "document/shapes/Shapes.h"
#include "exchange/builders/TextObjects.h"

namespace qor::tests {

/// A red box, a dashed blue hairline, an ellipse and the text "pH 7 ± 0.5 (é)", between (300, 300) and (1200, 900).
inline void AddSampleShapes(document::TPicture& picture)
{
    using namespace document;
    using graphics::TLineStyle;
    const TPenStyle black({4, TLineStyle::Solid, 0});
    const TPenStyle dashed({0, TLineStyle::Dash, gui::RGB(0, 0, 255)});
    const TBrushStyle red({.Color = gui::RGB(255, 0, 0)});
    const TBrushStyle green({.Color = gui::RGB(0, 204, 0)});
    const TArrowStyle plain({}, picture.Resolution());
    picture.Emplace<TDrawRect>(TRRect{300, 300, 600, 600}, &black, &red);
    picture.Emplace<TDrawEllipse>(TRRect{900, 600, 1200, 900}, &black, &green);
    picture.Emplace<TDrawLine>(TRPoint{300, 900}, TRPoint{800, 900}, &dashed, &plain);
    picture.AddObject(exchange::CreateTextObject(&picture, "pH 7 \xB1 0.5 (\xE9)", {700, 300, 1200, 400}, false));
}

} // namespace qor::tests
